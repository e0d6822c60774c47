/*
 * Lets the player choose one amulet for the leader and has the server turn the others into items.
 * ReceiveArgument fills the model, OnStart builds the view, and from then on mode_ leads: a
 * state's _Init opens a dialog or sends a request, and the callback of that sets the next state. A
 * choice passes through Confirm, EquipAnim, Exchange, Retry and Term; the exchange button sends
 * its request without the first two. The steps share selectedItemIdx, the row chosen, and
 * exchangeItems_, which the server's answer fills.
 */
#include "scenes/result/amulet/Scene.h"

#include "api/amulet/Amulet.h"
#include "api/base/Game.h"
#include "api/master/Item.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/base/Parse.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/result/amulet/Dialogs.h"
#include "scenes/result/retry/Scene.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Result::Amulet {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

// Rebuilds the argument from the ids in the settings, which commas separate: "12,7" gives two
// items, with the ids 12 and 7. nullptr means that nothing is stored.
std::shared_ptr<Argument> Argument::OfStored() {
    const std::string ids =
        Setting::PrefsManager::GetString(Setting::PrefsManager::BattleResume::RESULT_AMULET_DATA, "");
    if (ids.empty()) return nullptr;
    auto stored = std::make_shared<Argument>();
    for (const std::string_view id : Engine::Split(ids, ',')) {
        const auto& item = stored->items.emplace_back(std::make_shared<Http::Result::RewardItem>());
        // A part that is no number becomes id 0 and still makes an item; ReceiveArgument leaves it
        // out if the store has no amulet for it.
        item->item_id = Engine::ParseNumber<int32_t>(id).value_or(0);
        // The settings hold ids alone. Without this type, ReceiveArgument would pass the item
        // over.
        item->type = Server::Define::Game::PRIZE_TYPE_AMULET;
    }
    return stored;
}

void AmuletItemView::OnFirstFrame() {
    toggle->onValueChanged.AddListener(this, [this](bool isSelected) {
        // Called through a copy, because OnToggleChange refreshes the rows, and ShowRow may then
        // assign onValueChanged anew while the call is still running.
        if (const auto callback = onValueChanged) callback(itemIndex, isSelected);
    });
}

void AmuletItemView::Refresh(int32_t index, const Common::AmuletData& amulet, bool isSelected) {
    itemIndex = index;
    Show(&amulet);
    // Set silently: a change reported from here would run into OnToggleChange, which refreshes the
    // rows again.
    toggle->SetOnSilently(isSelected);
}

View* View::Create() {
    return ZLKIT::GUI::Manager::Create<View>("Prefabs/Result/battle_result_amulet", nullptr, "Amulet");
}

void View::LoadLeaderIcon() {
    const auto leader = Leader();
    charaIcon->gameObject->SetActive(leader != nullptr);
    if (!leader) return;
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(leader->modelId()), charaIcon);
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    // A second start would put another view over the first.
    if (view_) return;
    view_ = View::Create();
    Setup();
    Tutorial::TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_RESULT_AMULET);
}

void Control::Setup() {
    view_->LoadLeaderIcon();
    view_->before->Show(WornAmulet().get());
    view_->btnDecide->Setup(TextTable::GetText("common_decide"), [this] { mode_->set(State::Confirm); });
    view_->btnExchange->Setup(TextTable::GetText("result_amulet_btn_all_change"), [this] { OnClickExchange(); });
    // Nothing is chosen yet, and Confirm_Init needs a valid selectedItemIdx.
    view_->EnableDecideButton(false);
    // Both handlers are set before Setup, which may already ask for rows. New rows and reused ones
    // are filled in the same way.
    view_->reuseScroll->onStartItem =
        view_->reuseScroll->onUpdateItem = [this](int index, Engine::SceneObject* row) { ShowRow(index, *row); };
    view_->reuseScroll->Setup(static_cast<int>(model_->amuletList.size()), view_->row.Get(), 0);
}

// Fills whichever row the scroll hands over. Rows are reused, so a row outside the list is hidden,
// and one that comes back is switched on again and gets its index, amulet and toggle afresh.
void Control::ShowRow(int32_t index, Engine::SceneObject& row) {
    const bool isAmulet = index >= 0 && index < std::ssize(model_->amuletList);
    row.SetActive(isAmulet);
    if (!isAmulet) return;
    auto* const view = row.GetComponent<AmuletItemView>();
    view->onValueChanged = [this](int32_t changed, bool isSelected) { OnToggleChange(changed, isSelected); };
    view->Refresh(index, *model_->amuletList[static_cast<size_t>(index)], index == selectedItemIdx);
}

// Keeps the choice to one amulet. If row 0 is chosen and the player taps row 2, selectedItemIdx
// becomes 2 and the refresh switches row 0 off. A second tap on row 2 gives -1, which matches no
// row, and locks the decide button. The index has to change before the refresh, since ShowRow
// compares with it.
void Control::OnToggleChange(int32_t index, bool isSelected) {
    selectedItemIdx = isSelected ? index : -1;
    view_->reuseScroll->Refresh();
    view_->EnableDecideButton(isSelected);
}

// Makes the callback for a dialog whose button doesn't matter. It tests self because the control
// may be gone by the time the dialog closes.
std::function<void(int32_t)> Control::GoTo(State next) {
    return [self = Engine::Ref<Control>(this), next](int32_t) {
        if (self && !SceneManager::NextScene()) self->mode_->set(next);  // unless the player is taken somewhere else
    };
}

// Entered from the decide button, and again when the server refuses the request of EquipAnim_Init.
// The choice is untouched in both cases, so selectedItemIdx is valid here. A no leads to None,
// with the row still chosen.
void Control::Confirm_Init() {
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (self) self->mode_->set(button == Confirm::kDecide ? State::EquipAnim : State::None);
    };
    SceneManager::AddScene(
        "Result.Amulet.Confirm",
        std::make_shared<Confirm::Argument>(model_->amuletList[static_cast<size_t>(selectedItemIdx)], closed));
}

void Control::EquipAnim_Init() {
    // Held by the callback below, so that the animation shows the amulet that was requested.
    const auto amulet = model_->amuletList[static_cast<size_t>(selectedItemIdx)];
    RequestAmuletEquip(amulet->master->amulet_id, State::Confirm, [this, amulet] {
        // Read when the answer is in, as exchangeItems_ is filled just before this runs. Without
        // items, the Exchange dialog is left out.
        const auto closed = GoTo(exchangeItems_.empty() ? State::Retry : State::Exchange);
        SceneManager::AddScene("Result.Amulet.EquipAnim", std::make_shared<EquipAnim::Argument>(amulet, closed));
    });
}

void Control::OnClickExchange() {
    using namespace Common::Dialog;
    enum : int32_t { Cancel, Exchange };
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t button) {
        // The control is tested first, and a button other than Exchange leaves all as it was.
        if (!self || button != Exchange) return;
        // What he wears already stays where it is.
        const auto worn = WornAmulet();
        // The id 0 stands for no amulet when the leader wears none.
        self->RequestAmuletEquip(worn ? worn->master->amulet_id : 0, State::None,
                                 [self] { self->mode_->set(State::Exchange); });
    };
    Buttons buttons = Button::OkCancel();
    buttons[Cancel].text = TextTable::GetText("result_amulet_confirm_btn_cancel");
    buttons[Exchange].text = TextTable::GetText("result_amulet_btn_all_change");
    buttons[Exchange].color = Button::Color::Red;
    SceneManager::AddScene("Common.Dialog",
                           std::make_shared<Common::Dialog::Argument>(TextTable::GetText("result_amulet_change_title"),
                                                                      TextTable::GetText("result_amulet_change_msg"),
                                                                      closed, Size::Default, std::move(buttons)));
}

// Sends the amulet to keep and handles the answer for both ways out of the choice. On failure the
// mode goes to `before`, and neither the store nor exchangeItems_ changes.
void Control::RequestAmuletEquip(int32_t amuletId, State before, std::function<void()> accepted) {
    const auto answered = [self = Engine::Ref<Control>(this), before, accepted = std::move(accepted)](
                              const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        if (!answer) return self->mode_->set(before);
        auto& store = Context::data();
        store.UpdateUserCardDataList(answer->cards);
        store.UpdateUser(answer->user);
        self->exchangeItems_ = answer->items;
        // Comes last, since the callback may read exchangeItems_ to pick the next state. It may
        // also use the control freely, because self was tested above.
        accepted();
    };
    IVKT::Common::Connect::Request(Http::Amulet::AmuletEquipRequest::Create(std::vector{amuletId}), answered, true);
}

void Control::Exchange_Init() {
    SceneManager::AddScene("Result.Amulet.Exchange",
                           std::make_shared<Exchange::Argument>(exchangeItems_, GoTo(State::Retry)));
}

void Control::Retry_Init() {
    // Makes room for the offer; the scene ends when Offer calls back.
    view_->objDialog->SetActive(false);
    Retry::Offer(*this, [this] { mode_->set(State::Term); });
}

void Control::Term_Init() {
    // Left in the settings, the ids would make OfStored return the same choice again.
    Engine::Settings::Delete(Setting::PrefsManager::BattleResume::RESULT_AMULET_DATA);
    Util::IvraCommon::DeleteBattlePrefs();
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", nullptr, nullptr, {}, true);
}

void Control::OnOverrideDestroy() {
    // The view is an object of its own that OnStart created, so it has to be destroyed here. It is
    // missing if OnStart has not run.
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

// Builds the list that the rows index. Items of another type and amulets that the store doesn't
// know are dropped, so an index into amuletList need not match one into argument->items.
void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    constexpr int32_t kAmulet = Server::Define::Game::PRIZE_TYPE_AMULET;
    for (const auto& item : argument->items) {
        const auto amulet = item->type == kAmulet ? Context::data().GetAmuletData(item->item_id) : nullptr;
        if (amulet) model_->amuletList.push_back(amulet);
    }
}

}  // namespace Ivra::Scenes::Result::Amulet

// The template's path below is the one that View::Create passes; the two have to change together.
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::AmuletItemView)
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_amulet", Ivra::Scenes::Result::Amulet::View)
REGISTER_SCENE(Ivra::Scenes::Result::Amulet)
