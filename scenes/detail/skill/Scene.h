#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/detail/skill/View.h"

// The overlay "Common.Charadetail.Skill": what a skill does, what sets it off, and words with the card's letter that
// would.
namespace Ivra::Scenes::Common::Charadetail::Skill {

struct Content {
    int32_t skill_id = 0;
    std::vector<int32_t> skill_trigger_id;
    char16_t letter = 0;
};

struct Argument : Engine::Boxed, Content {
    Argument(int32_t skill_id, std::vector<int32_t> skill_trigger_id, char16_t letter)
        : Content{skill_id, std::move(skill_trigger_id), letter} {}
};

class Model : public Dialog::Model {
public:
    Content content;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;

private:
    Engine::Routine CreateWordDictionary();
    void SetUp();
    static void OnClickTokenStatus(const CharaIconView& icon);
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail::Skill
