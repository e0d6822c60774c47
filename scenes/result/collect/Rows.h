#pragma once

#include <cstdint>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra {
enum class CollectWordType : int32_t;
}
namespace Ivra::Http::CollectWord {
struct CollectWordMissionBase;
}
namespace Ivra::Scenes::Common {
class CharaIconView;
struct CollectWordMissionData;
}  // namespace Ivra::Scenes::Common

// The rows of a word collection's outcome.
namespace Ivra::Scenes::Result::Collect {

// These aren't about words: the battle's quest itself is worth a bonus.
bool IsOfQuest(CollectWordType type);
// What the text keys of the others end with.
std::string KeyOf(CollectWordType type);

// What a mission asks for: words, a picture of an element or a race, or a character. The latter's icon is the answer.
Common::CharaIconView* ShowMission(const Http::CollectWord::CollectWordMissionBase& mission, Engine::Text& txtItem,
                                   Engine::Image& imgIcon, Engine::Transform* charaPos);

// What kind of missions follows.
class BonusTitleView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtTitle;
    RECORD(BonusTitleView, txtTitle)

    static BonusTitleView* Create(int32_t missionType, Engine::Transform* parent);
};

// A mission: what it asks for, as a text, a picture or a card, what that is worth, and how often the battle did it.
class BonusView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtItem, txtPoint, txtCount, txtMax;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Transform> charaPos;
    Engine::Ref<Engine::Animator> anim;  // "entry", which ends with an event, brings the count
    RECORD(BonusView, txtItem, txtPoint, txtCount, txtMax, imgIcon, charaPos, anim)

    static BonusView* Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent);
    // A mission that the battle didn't fulfil stays as it is.
    Engine::Routine StartAnim();
    void SkipAnim();

private:
    void Setup(const Common::CollectWordMissionData& mission);

    std::string count_;  // empty when it is nothing
    bool isAnimPlaying_ = false;
};

}  // namespace Ivra::Scenes::Result::Collect
