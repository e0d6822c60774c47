#include "battle/hand/CardStateView.h"

#include "data/cards/CharaData.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

// Behind all others: its namespace hides the shared `Common`.
#include "battle/view/common/BarrierEffectView.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardStateView)

namespace Ivra::Scenes::Battle {

namespace {

constexpr float kSecondsPerIcon = 1;

// What was resisted, on an effect with a text; nothing is shown for an empty one.
void ShowResisted(const Engine::SceneObject& effect, const std::string& what) {
    auto* text = effect.GetComponentInChildren<Engine::Text>(true);
    if (!text) return;
    text->gameObject->SetActive(!what.empty());
    if (!what.empty()) text->SetText(what + ZLKIT::Text::Manager::GetText("battle_invalid"));
}

Battle::Common::BarrierEffectView* BarrierPart(const Engine::SceneObject* barrier) {
    return barrier ? barrier->GetComponentInChildren<Battle::Common::BarrierEffectView>(true) : nullptr;
}

}  // namespace

void CardStateView::OnFirstFrame() {
    animRoot->SetActive(!stateDic->empty());
    for (CardStateItem* item : badStatusItems) {
        if (item) item->gameObject->SetActive(false);
    }
}

void CardStateView::AddState(BadStateType addType, int32_t level) {
    if (addType == BadStateType::None) return;
    (*stateDic)[addType] = level;
    UpdateDispList();
    if (CardStateItem* item = ItemOf(addType)) item->InstantiateResource(EffectRoot());
    dispTime += kSecondsPerIcon;
}

void CardStateView::RemoveState(BadStateType removeType) {
    stateDic->erase(removeType);
    UpdateDispList();
}

void CardStateView::RemoveStateAll() {
    stateDic = std::make_shared<States>();
    UpdateDispList();
}

void CardStateView::SetupState(const std::shared_ptr<Scenes::Common::CharaData>& chara) {
    stateDic = chara ? std::shared_ptr<States>(chara, &chara->BadStatus.DispStateDic) : std::make_shared<States>();
    UpdateDispList();
    dispTime += kSecondsPerIcon;
}

const CardStateView::States& CardStateView::StateTurn() {
    std::erase_if(*stateDic, [](const auto& state) { return state.second == 1; });
    for (auto& [type, turns] : *stateDic) {
        if (turns > 0) --turns;
    }
    UpdateDispList();
    return *stateDic;
}

void CardStateView::UpdateDispList() {
    dispStateList.assign(stateDic->begin(), stateDic->end());
    animRoot->SetActive(!dispStateList.empty());
}

void CardStateView::OnFrame() {
    if (dispStateList.empty()) return;
    if (dispIndex >= dispStateList.size()) dispIndex = 0;
    dispTime += Engine::Time::Delta();
    if (dispTime <= kSecondsPerIcon) return;
    const auto& [type, turns] = dispStateList[dispIndex];
    const CardStateItem* shown = ItemOf(type);
    for (CardStateItem* item : badStatusItems) {
        if (item) item->gameObject->SetActive(item == shown);
    }
    if (CardStateItem* item = ItemOf(type)) item->SwitchLevelState(turns);
    dispIndex = (dispIndex + 1) % dispStateList.size();
    dispTime = 0;
}

CardStateItem* CardStateView::ItemOf(BadStateType type) const {
    const size_t index = static_cast<size_t>(type) - 1;
    return index < badStatusItems.size() ? badStatusItems[index].Get() : nullptr;
}

// The card, slot or enemy that has this row.
Engine::Transform* CardStateView::EffectRoot() const { return transform->Parent()->Parent(); }

Engine::SceneObject* CardStateView::MakeBarrier() const {
    return protectEffectPrefab ? protectEffectPrefab->Instantiate(EffectRoot()) : nullptr;
}

// The effect has been set off and goes when it has been seen.
Engine::Routine CardStateView::PlayOut(Engine::Ref<Engine::SceneObject> effect) {
    co_await Engine::Seconds{1.2f};
    Engine::SceneObject::Destroy(effect);
}

void CardStateView::PlayRegistAnim(const std::string& registText) {
    if (!registEffectPrefab) return;
    Engine::SceneObject* effect = registEffectPrefab->Instantiate(EffectRoot());
    ShowResisted(*effect, registText);
    StartRoutine(PlayOut(effect));
}

void CardStateView::PlayBarrierActiveAnim(const std::string& registText) {
    if (!effectBarrier) effectBarrier = MakeBarrier();
    auto* barrier = BarrierPart(effectBarrier);
    if (!barrier) return;
    barrier->PlayActiveAnim(registText);
    StartRoutine(PlayOut(std::exchange(effectBarrier, nullptr)));
}

void CardStateView::PlayBarrierActiveAnimOnce(const std::string& registText) {
    Engine::SceneObject* made = MakeBarrier();
    if (auto* barrier = BarrierPart(made)) barrier->PlayActiveAnim(registText);
    StartRoutine(PlayOut(made));
}

void CardStateView::PlayBarrierActiveAnimEnemy(const std::string& registText) {
    if (effectBarrier) ShowResisted(*effectBarrier, registText);
}

Engine::SceneObject* CardStateView::PlayBarrierIdleAnim(BuffCategory type, int32_t subCategory) {
    if (!effectBarrier) effectBarrier = MakeBarrier();
    auto* barrier = BarrierPart(effectBarrier);
    if (!barrier) return nullptr;
    barrier->RegistText()->gameObject->SetActive(false);
    barrier->UpdateBarrierState(static_cast<int32_t>(type), subCategory);
    return effectBarrier;
}

void CardStateView::DestroyBarrier() { Engine::SceneObject::Destroy(std::exchange(effectBarrier, nullptr)); }

}  // namespace Ivra::Scenes::Battle
