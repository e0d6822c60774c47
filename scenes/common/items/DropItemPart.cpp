#include "scenes/common/items/DropItemPart.h"

#include <unordered_set>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/result/Result.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_detail/Scene.h"
#include "scenes/detail/Argument.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common {

using Anchor = Engine::TextStyle::Anchor;
using ZLKIT::Scene::Manager;

namespace {

constexpr const char* kPath = "Prefabs/Map/drop_item";

void OpenDetail(std::shared_ptr<CardData> card, bool isSample) {
    if (!card) return;
    Charadetail::Options options{.card = std::move(card), .isSampleChara = isSample, .enableInfoButton = true};
    Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(options)), {}, true);
}

}  // namespace

void DropItemPart::Set(const Item& newItem) {
    item = newItem;
    if (_charaIcon) Engine::SceneObject::Destroy(_charaIcon->gameObject);
    _charaIcon = nullptr;
    if (btnIcon) btnIcon->onClick.Clear();
    const RewardData reward(item->type, item->item_id, item->num);
    const RewardNameFinder finder;
    const bool isCard = item->type == Server::Define::Game::PRIZE_TYPE_CHARACTER;
    if (icon) icon->SetEnabled(false);
    if (imgItemBg) imgItemBg->SetEnabled(!isCard);
    if (isCard) {
        ShowCard();
    } else {
        if (icon) Util::ImageResourceManager::LoadFromAB(finder.GetIconName(reward), icon);
        if (btnIcon) btnIcon->onClick.AddListener(this, [this] { OnClickEvent(); });
    }
    if (txtName) txtName->SetText(finder.GetItemName(reward));
    if (txtNum) {
        const std::string count = Util::IvraCommon::GroupedNumber(item->num);
        txtNum->SetText(item->num > 0 ? ZLKIT::Text::Manager::GetText("common_number_kakeru_01", {count}) : "");
        Engine::TextStyle style = txtNum->Style();
        style.anchor = isCard ? Anchor::MiddleLeft : Anchor::MiddleRight;  // a card's letter is on the right
        txtNum->SetStyle(style);
    }
}

void DropItemPart::ShowCard() {
    if (!rootCharaPos) return;
    rootCharaPos->SetActive(true);
    _charaIcon = CharaIconView::Create(rootCharaPos->transform);
    if (!_charaIcon) return;
    _charaIcon->SetDisplayType(CharaIconView::DisplayType::DISPLAY_TYPE_B);
    _charaIcon->onClick = [this](CharaIconView& tapped) { OnClickDetailIcon(tapped); };
    _charaIcon->SetCardData(Util::Context::data().GetCardDataByBaseId(item->item_id));
}

void DropItemPart::OnClickEvent() {
    if (const auto callback = onClickEvent) callback(item);
    SePlayer::Play(Sound::COMMON::SE_DECISION);
}

// The card as good as it can get.
void DropItemPart::OnClickDetailIcon(const CharaIconView& tapped) {
    if (!onClickEvent || !tapped.cardData()) return;
    const int32_t family = tapped.cardData()->Family();
    OpenDetail(CardData::GetMaxCard(family < 1 ? tapped.cardData()->baseId() : family), true);
}

DropItemPart* DropItemPart::Place(const std::string& path, const QuestRewardData& reward, Engine::Transform* parent) {
    Engine::SceneObject* made = Util::Context::data().resourcesContainer().InstantiateLoadObject(path, parent);
    auto* part = made ? made->GetComponent<DropItemPart>() : nullptr;
    if (!part) return nullptr;
    part->Set(ItemOf({reward.master->item_type, reward.master->item_id, reward.master->num}));
    made->SetActive(true);
    parent->gameObject->SetActive(true);
    return part;
}

std::vector<DropItemPart*> DropItemPart::Fill(Engine::Transform* grid, const std::vector<RewardData>& rewards,
                                              const std::function<void(const Item&)>& onClick) {
    std::vector<DropItemPart*> parts;
    const auto source = Util::Context::data().resourcesContainer().LoadObject(kPath);
    if (!source) return parts;
    for (const RewardData& reward : rewards) {
        auto* part = source->Instantiate<DropItemPart>(grid);
        if (!part) return parts;
        part->Set(ItemOf(reward));
        part->onClickEvent = onClick;
        parts.push_back(part);
    }
    return parts;
}

DropItemPart::Item DropItemPart::ItemOf(const RewardData& reward) {
    auto item = std::make_shared<Http::Result::RewardItem>();
    item->type = reward.item_type;
    item->item_id = reward.item_id;
    item->num = reward.num;
    return item;
}

std::vector<std::shared_ptr<QuestRewardData>> DropItemPart::RewardGrouping(
    const std::vector<std::shared_ptr<QuestRewardData>>& rewards) {
    std::vector<std::shared_ptr<QuestRewardData>> firsts;
    std::unordered_set<int32_t> known;
    for (const auto& reward : rewards) {
        if (known.insert(reward->master->item_id).second) firsts.push_back(reward);
    }
    return firsts;
}

void DropItemTool::OnClickItem(const DropItemPart::Item& item) {
    if (!item) return;
    if (item->type == Server::Define::Game::PRIZE_TYPE_CHARACTER)
        return OpenDetail(Util::Context::data().GetCardDataByBaseId(item->item_id), false);
    Manager::AddScene("Common.PopupItemDetail", std::make_shared<PopupItemDetail::Argument>(item->item_id, item->type),
                      {}, true);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::DropItemPart)
VIEW_TEMPLATE("Prefabs/Map/drop_item", Ivra::Scenes::Common::DropItemPart)
