#pragma once

#include <memory>

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
class CardData;
}

// A card has reached the highest level or luck that its form can have, or that any card can have. Four scenes celebrate
// that, each with a template of its own:
//
//   Common.Full.Lv               Common.Full.Luck                of its form; it may still evolve
//   Result.Reward.CharaFullLv    Result.Reward.CharaFullLuck     of all cards
//
// The first tap hurries, the next one closes. The callback comes once in any case, after the scene.
namespace Ivra::Scenes::Common::Full {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<CardData> card, int32_t index, std::function<void(int32_t index)> callback)
        : card(std::move(card)), index(index), callback(std::move(callback)) {}

    std::shared_ptr<CardData> card;
    int32_t index;  // for the callback
    std::function<void(int32_t index)> callback;
};

class Model : public Dialog::Model {
public:
    std::shared_ptr<CardData> card;
    std::function<void(int32_t index)> callback;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Button> closeBtn;  // the whole screen
    Engine::Ref<Engine::Transform> charaPos;
    Engine::OptionalRef<Engine::Text> txtName, txtValue;
    DERIVED_RECORD(View, Dialog::View, closeBtn, charaPos, txtName, txtValue)

    static View* Create(const char* path);
    void SetChara(const CardData& card, int32_t modelId, const std::string& value);
    // True once nothing moves in any more.
    bool SkipAnimation();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;

protected:
    // FormLevel is a level, too, but shows the card's own form, whichever it is in now.
    enum class What { FormLevel, Level, Luck };
    Control(What what, const char* path) : what_(what), path_(path) {}

private:
    const What what_;
    const char* const path_;
};

}  // namespace Ivra::Scenes::Common::Full

// The scenes are the same but for their Controls.
#define CELEBRATION(what, path)                                                \
    using Argument = ::Ivra::Scenes::Common::Full::Argument;                   \
    using Model = ::Ivra::Scenes::Common::Full::Model;                         \
    using Scene = ::Ivra::Scenes::Common::Full::Scene;                         \
    class Control : public ::Ivra::Scenes::Common::Full::Control {             \
    public:                                                                    \
        Control() : ::Ivra::Scenes::Common::Full::Control(What::what, path) {} \
    };

namespace Ivra::Scenes::Common::Full::Lv {
CELEBRATION(FormLevel, "Prefabs/BringUp/bringup_full_lv_02")
}
namespace Ivra::Scenes::Common::Full::Luck {
CELEBRATION(Luck, "Prefabs/BringUp/bringup_fullluck_02")
}
namespace Ivra::Scenes::Result::Reward::CharaFullLv {
CELEBRATION(Level, "Prefabs/BringUp/bringup_full_lv")
}
namespace Ivra::Scenes::Result::Reward::CharaFullLuck {
CELEBRATION(Luck, "Prefabs/BringUp/bringup_fullluck")
}
#undef CELEBRATION
