#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http {
namespace Homework {
struct HomeworkInfo;
}
namespace Ranking {
struct User;
}
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
class CharaIconView;
}

// The rows of the dialogs that explain events: what can be earned, and who is ahead.
namespace Ivra::Scenes::Map::EventDetail {

enum class event_detail_type : int32_t { COLLECT, ADVENTURE, TOWER };

// Tells about a character of a bonus: the player's own card of it, in whatever form, or else the best that there can
// be.
void AddCharadetail(int32_t evolve_base_id);

// One of an event's rewards, and how far the player has to come for it. A tap on its picture tells what it is.
class EventRewardItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtItemNum, txtItemName, txtNeedPt;
    Engine::Ref<Engine::SceneObject> getStamp;  // he has come so far
    Engine::Ref<Engine::Image> imgItemIcon;
    Engine::Ref<Engine::Button> btnItem;
    Engine::Ref<Engine::Transform> posCharaIcon;
    RECORD(EventRewardItemView, txtItemNum, txtItemName, txtNeedPt, getStamp, imgItemIcon, btnItem, posCharaIcon)

    void Setup(event_detail_type type, const Http::Homework::HomeworkInfo& homework,
               const Http::Result::RewardItem& item);

private:
    void SetupImage(const Http::Homework::HomeworkInfo& homework, const Http::Result::RewardItem& item);
    static void OnClickDetailIcon(const Common::CharaIconView& icon);
    static void OnClickItemIcon(int32_t item_id, int32_t prizeType);

    Engine::Ref<Common::CharaIconView> viewCharaIcon;
};

// A player's place. The first three have medals.
class EventRankingItemCell : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> root1st, root2nd, root3rd;
    Engine::Ref<Engine::SceneObject> self;  // it is the player himself
    Engine::Ref<Engine::Image> charaIcon;
    Engine::Ref<Engine::Text> txtUserName, txtRank, txtPoint;
    RECORD(EventRankingItemCell, root1st, root2nd, root3rd, self, charaIcon, txtUserName, txtRank, txtPoint)

    static EventRankingItemCell* Create(const Http::Ranking::User& data, Engine::Transform* root);
};

// Asks for other pages of a ranking.
class EventRankinBtnCell : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btnPrev, btnSelf, btnNext;
    RECORD(EventRankinBtnCell, btnPrev, btnSelf, btnNext)

    // `lastRank` follows the last place on the page. The callback gets what "CollectWordRanking.do" is to be asked for.
    static EventRankinBtnCell* Create(int32_t lastRank, Engine::Transform* root,
                                      std::function<void(int32_t rank)> DialogSetup);
};

}  // namespace Ivra::Scenes::Map::EventDetail
