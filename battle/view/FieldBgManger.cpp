/*
 * Brings field pictures in and out on the stage's current manager. PlayFieldEntry leads to Enter,
 * which loads the texture and plays it in; an empty name or a failed load leads to PlayFieldOut
 * instead. The callback is called once the animation is over, or at once when there is nothing to
 * take away.
 */
#include "battle/view/FieldBgManger.h"

#include "battle/view/BattleStageView.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Engine::NextFrame;
using Engine::Routine;

Routine FieldUnit::Entry(std::string name, Engine::TextureAsset shown) {
    // Set before the animation, so IsFieldDisplay is already true while the picture comes in.
    bgName = std::move(name);
    picture->SetTexture(shown);
    co_await PlayToEnd("Entry");
}

Routine FieldUnit::Out() {
    // Cleared first, so the unit counts as free while it is still going out.
    bgName.clear();
    co_await PlayToEnd("Out");
}

Routine FieldUnit::PlayToEnd(const char* trigger) {
    animator->SetTrigger(trigger);
    // Gives the animator a frame to act on the trigger before its time is read.
    co_await NextFrame{};
    while (animator && animator->NormalisedTime() < 1) co_await NextFrame{};
}

namespace {

FieldBgManger* Current() {
    return BattleStageView::instance ? BattleStageView::instance->FieldBgManger.Get() : nullptr;
}

}  // namespace

void FieldBgManger::PlayFieldEntry(const std::string& fieldBgName, std::function<void()> callback) {
    FieldBgManger* manager = Current();
    if (manager && !fieldBgName.empty()) {
        manager->StartRoutine(manager->Enter(fieldBgName, std::move(callback)));
    } else {
        PlayFieldOut(std::move(callback));
    }
}

void FieldBgManger::PlayFieldOut(std::function<void()> callback) {
    FieldBgManger* manager = Current();
    if (manager && manager->fieldUnit && manager->fieldUnit->IsFieldDisplay()) {
        manager->StartRoutine(manager->Leave(std::move(callback)));
    } else if (callback) {
        callback();
    }
}

Routine FieldBgManger::Enter(std::string name, std::function<void()> callback) {
    const auto loading = Engine::Resources::LoadTextureAsync("background/" + name);
    while (!loading->isDone) co_await NextFrame{};
    if (!loading->result) {
        PlayFieldOut(std::move(callback));
        co_return;
    }
    // The old picture stays until the new one covers it.
    const Engine::Ref<FieldUnit> former = fieldUnit && fieldUnit->IsFieldDisplay() ? fieldUnit : nullptr;
    // A unit that has gone out is used again; a second one is made only while the first still
    // shows a picture.
    if (former || !fieldUnit) fieldUnit = fieldObject.Instantiate(fieldBgRoot);
    co_await fieldUnit->Entry(std::move(name), loading->result);
    if (former) Engine::SceneObject::Destroy(former->gameObject);
    // Hidden only now that the picture covers it; Leave shows it again before the picture goes.
    if (setActiveSkyUnit) setActiveSkyUnit(false);
    if (callback) callback();
}

Routine FieldBgManger::Leave(std::function<void()> callback) {
    if (setActiveSkyUnit) setActiveSkyUnit(true);
    co_await fieldUnit->Out();
    if (callback) callback();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::FieldUnit)
REGISTER_COMPONENT(Ivra::Scenes::Battle::FieldBgManger)
