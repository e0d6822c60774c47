#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/TextEffects.h"
#include "framework/ui/widgets/TableViewController.h"
#include "scenes/events/list/TrialData.h"

namespace Ivra::Http::Event {
struct EventBase;
}

namespace Ivra::Scenes::Map::EventListDialog {

// A row of the list of trials. A trial tells how hard its quests are, how much luck the player has with its card, until
// when it is open, or when it will be.
class TrialCell : public ZLKIT::GUI::TableViewCell<TrialData> {
public:
    // How a difficulty looks.
    struct Tag {
        int32_t difficult{};
        Engine::Color bgColor, outLineColor;
        RECORD(Tag, difficult, bgColor, outLineColor)
    };
    struct Badge {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Image> image;
        Engine::Ref<Outline8> outLine;
        Engine::Ref<Engine::Text> text;
        RECORD(Badge, root, image, outLine, text)

        void SetTag(const Tag* tag);  // nullptr: there is no such quest
    };
    // The notices run through their box when they are longer; speeds are units a frame.
    struct TextScrollOption {
        float scroll_speed_high = 12, scroll_speed_low = 2;
        float scroll_stop_time = 1.5f;  // seconds, while their beginning can be read
        float scroll_width_margin = 20;
        RECORD(TextScrollOption, scroll_speed_high, scroll_speed_low, scroll_stop_time, scroll_width_margin)
    };
    // What lies over a trial that can't be played now.
    struct TrialUnplayableObjects {
        std::vector<Engine::Ref<Engine::SceneObject>> activateObjects;
        Engine::Ref<Engine::Text> txtLockInfo;
        Engine::Ref<Engine::Button> button;
        RECORD(TrialUnplayableObjects, activateObjects, txtLockInfo, button)

        void Activate(const std::string& labelText);
        void Deactivate();
    };

    std::function<void(const std::shared_ptr<Http::Event::EventInfo>&)> onClickTrial;

    Engine::Ref<Engine::SceneObject> trialRoot, titleRoot;
    Engine::Ref<Engine::Text> categoryTitle;
    Engine::Ref<Engine::SceneObject> objLimitTime, objNotis;
    Engine::Ref<Engine::Text> txtLimitTime, txtNotis;
    float widthObjNotisShort = 0, widthObjNotisLong = 0;
    Engine::Ref<Engine::SceneObject> openPanel, openObj;  // an intruder or a reopened trial; the latter alone
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Image> iconImage;
    Engine::Ref<Engine::Text> txtTitle, txtDetail, txtLuc;
    Engine::Ref<Engine::SceneObject> txtLucPlus, lucFullObj;  // more luck than counts; all that a card can have
    std::vector<Badge> badges;
    std::vector<Tag> tags;
    TextScrollOption textScrollOption;
    TrialUnplayableObjects trialUnplayableObjects;
    RECORD(TrialCell, trialRoot, titleRoot, categoryTitle, objLimitTime, objNotis, txtLimitTime, txtNotis,
           widthObjNotisShort, widthObjNotisLong, openPanel, openObj, button, iconImage, txtTitle, txtDetail, txtLuc,
           txtLucPlus, lucFullObj, badges, tags, textScrollOption, trialUnplayableObjects)

    void UpdateContent(const TrialData& row, int index) override;

protected:
    void OnFrame() override { UpdateNotisTxtScroll(); }

private:
    void Init();
    void SetEventData(const Http::Event::EventBase& event);
    void SetNotices();
    void SetDifficultyBadge();
    void SetPlayerData(int32_t cardId);
    void UpdateNotisTxtScroll();
    void OnClickTrial();

    TrialData trialData;
    float stop_delta_time = 0;  // seconds for which the notices have stood still
};

}  // namespace Ivra::Scenes::Map::EventListDialog
