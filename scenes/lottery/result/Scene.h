#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "scenes/common/card_get/Scene.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/lottery/result/CardIconView.h"
#include "widgets/CapsuleView.h"

// The overlay "Gacha.ResultMulti": everything that a draw has brought, in capsules that open one after the other. It is
// for the player to leave; his answer changes the scene.
namespace Ivra::Scenes::Gacha::ResultMulti {

using Prize = std::shared_ptr<Http::Gacha::GachaItem>;

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> callback) : callback(std::move(callback)) {}

    std::function<void()> callback;
};

class Model : public Common::Dialog::Model {
public:
    std::function<void()> callback;
};

// One prize: a capsule, and later what was in it.
class ItemContainer : public Engine::Component {
public:
    RECORD(ItemContainer)

    std::function<void(const Prize&)> callback;  // it has opened
    std::function<void(const std::shared_ptr<Common::CardData>&)> onClickCardIcon;
    std::function<void(const Common::DropItemPart::Item&)> onClickItemIcon;

    void Setup(const Prize& prize);
    void SetTriggerAnime(const char* trigger) { view->SetTriggerAnime(trigger); }
    void StartDuplicationAnime();
    bool IsCompleteAnimation() const { return isCompleteAnimation; }
    const Prize& GetGachaItem() const { return view->GetGachaItem(); }

private:
    void OnOpened(const Prize& prize);

    Engine::Ref<Common::CapsuleView> view;
    Engine::Ref<OpenCapsule::CardIconView> card_icon;
    bool isCompleteAnimation = false;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Transform> sheet;  // ends where the prizes do
    Engine::Ref<Engine::Transform> contentHolder, charaTitleObj, itemTitleObj;
    Engine::Ref<Engine::Text> closeButtonText;
    Engine::Ref<Engine::SceneObject> mask;  // keeps touches away between two characters
    Engine::Ref<Engine::Image> imgBanner;
    Engine::TemplateOf<ItemContainer> itemHolderObj;
    DERIVED_RECORD(View, Common::Dialog::View, sheet, contentHolder, charaTitleObj, itemTitleObj, closeButtonText, mask,
                   imgBanner, itemHolderObj)

    std::vector<Engine::Ref<ItemContainer>> containers;  // the characters come first

    static View* Create();
    void ShowPrizes(const std::vector<Prize>& prizes);
    // The first that hasn't opened; nullptr when all have.
    ItemContainer* NextClosed() const;
    void ScrollTo(const ItemContainer& cell);
    void SetCloseButtonText(const char* key);

private:
    static constexpr float titleSpace = 70;
    static constexpr Engine::Vector2 itemSpace{141, 150};

    void AddSection(Engine::Transform& title, const std::vector<Prize>& prizes);

    float top = 0;  // of the next row; it goes down
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, OpenAnime, BonusItem, Wait, Term)

    void OnStart() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;

protected:
    void OnCreate() override;

private:
    void OpenAnime_Init() { OpenNext(); }
    void BonusItem_Init();
    void Wait_Init();

    void OpenNext();
    void OnOpened(const Prize& prize);
    // Opens all capsules that are left, and shows what mustn't be missed of them.
    void SkipOpenings();
    void ShowQueue();
    void Finish();
    Engine::Routine LateBonus();
    bool IsWorthShowing(const Prize& prize) const;
    Common::CardGet::Gift GiftOf(const Prize& prize) const;
    static void OnClickCardIcon(const std::shared_ptr<Common::CardData>& card);

    bool skipOpenAnime = false;
    std::deque<Common::CardGet::Gift> queue_arg_card_get;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().callback = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Gacha::ResultMulti
