#include "battle/enemy/EnemyDropItem.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "battle/flow/GameManager.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;
using Util::ItemUtil;

namespace {

// The places of so many items.
constexpr std::array<std::string_view, EnemyDropItem::kItems + 1> kPlaces = {"", "4", "12", "034", "0123", "01234"};

}  // namespace

EnemyDropItem* EnemyDropItem::Create(bool isBoss, Engine::Transform* parent) {
    const auto effect =
        Engine::Resources::LoadTemplate(isBoss ? "Prefabs/Battle/eff_boss_dead" : "Prefabs/Battle/eff_enemy_dead");
    return effect ? effect->Instantiate<EnemyDropItem>(parent) : nullptr;
}

void EnemyDropItem::OnCreate() {
    for (const char* entry : {"entry", "entryItem"}) Engine::Animator::SetMissingEvents(entry, {0});
    for (const char* out : {"out", "outItem"}) Engine::Animator::SetMissingEvents(out, {1});
    eventReceiver->onEvent = [this](int32_t id) {
        if (id == 0) isEntryEnd = true;
        if (id == 1) isOutEnd = true;
    };
    for (const auto& image : itemImages) image->gameObject->SetActive(false);
}

Routine EnemyDropItem::Setup(std::shared_ptr<Http::Result::EnemyItem> item, Engine::Ref<Engine::Transform> parent) {
    isEntryEnd = isOutEnd = true;
    transform->SetParent(parent, false);
    if (!item) co_return;
    const std::string_view places = kPlaces[std::min(item->items.size(), kItems)];
    for (size_t slot = 0, next = 0; slot < kItems; ++slot) {
        const bool isUsed = places.find(static_cast<char>('0' + slot)) != places.npos;
        itemImages[slot]->gameObject->SetActive(isUsed);
        if (isUsed) co_await SetIcon(item->items[next++], itemImages[slot]);
    }
}

Routine EnemyDropItem::SetIcon(std::shared_ptr<Http::Result::RewardItem> dropItem, Engine::Ref<Engine::Image> image) {
    if (!dropItem) co_return;
    std::string path = ItemUtil::GetDropIconPath(1, ItemUtil::IconSize::SMALL);
    if (dropItem->type == Server::Define::Game::PRIZE_TYPE_CHARACTER) {
        const auto card = GameManager::Instance()->repository->GetCardBase(dropItem->item_id);
        path = card ? ItemUtil::GetZavuveriIconPath(card->rarity, ItemUtil::IconSize::SMALL) : std::string();
    }
    if (!path.empty()) Util::ImageResourceManager::LoadFromAB(path, image);
    co_await Engine::NextFrame{};
}

void EnemyDropItem::PlayEntry(bool hasItem) {
    isEntryEnd = false;
    animator->SetTrigger(hasItem ? "entryItem" : "entry");
}

void EnemyDropItem::PlayOut(bool hasItem) {
    isOutEnd = false;
    animator->SetTrigger(hasItem ? "outItem" : "out");
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyDropItem)
VIEW_TEMPLATE("Prefabs/Battle/eff_enemy_dead", Ivra::Scenes::Battle::EnemyDropItem)
VIEW_TEMPLATE("Prefabs/Battle/eff_boss_dead", Ivra::Scenes::Battle::EnemyDropItem)
