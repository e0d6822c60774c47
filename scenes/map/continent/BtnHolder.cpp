#include "scenes/map/continent/BtnHolder.h"

#include <algorithm>
#include <utility>

#include "api/quest/Quest.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/map/continent/View.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Map {

using Engine::SceneObject;
using Util::Context;
using Util::IDataRepository;
using enum Common::QuestSquareStat;

void MapQuestData::setButton(BtnQuest* button, int32_t mapID, int32_t index, float bias_x, float bias_y) {
    btnQuest = button;
    questStat.select->index = index;
    questStat.select->stageID = stageID;
    if (questStat.select->mapID == MapElement::None) questStat.select->mapID = static_cast<MapElement>(mapID);
    button->eventImageBias = {bias_x, bias_y};
}

void MapQuestData::setEvent() {
    if (!btnQuest) return;
    btnQuest->addEvent([select = questStat.select, click = onClickQuest] {
        MainMenuView* const menu = MainMenuView::GetInstance();
        if (menu && menu->isLockEventExec()) return;
        if (click) click(select);
    });
}

void BtnHolder::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Wait);
}

void BtnHolder::Setup(const Engine::TemplateAsset& questButton, View* mapView, Engine::Transform* parent) {
    const bool hasRibbons =
        mapID >= static_cast<int32_t>(MapElement::Fire) && mapID <= static_cast<int32_t>(MapElement::Dark);
    transform->SetParent(parent, false);
    stage_button_dict.clear();
    for (size_t i = 0; i < std::min(squareRoot.size(), questData.size()); ++i) {
        SceneObject* const marker = squareRoot[i];
        auto* const button = questButton->Instantiate<BtnQuest>(transform);
        if (!marker || !button) continue;
        button->gameObject->name = "btn_" + marker->name;
        button->gameObject->SetActive(true);
        button->transform->SetPosition(marker->transform->Position());
        button->transform->SetLocalScale(marker->transform->LocalScale());
        SceneObject::Destroy(marker);
        MapQuestData& square = questData[i];
        square.setButton(button, mapID, static_cast<int32_t>(i), square.bossImageBias.x, square.bossImageBias.y);
        if (mapView) mapView->addBtnQuestDic(square.getStageID(), button);
        button->initObj(hasRibbons);
        stage_button_dict[square.getStageID()] = button;
    }
}

void BtnHolder::SetOnClickQuest(const std::function<void(const Select&)>& onClick) {
    for (MapQuestData& square : questData) {
        square.onClickQuest = onClick;
        square.setEvent();
    }
}

BtnQuest* BtnHolder::FindButton(int32_t stage_id) const {
    const auto found = stage_button_dict.find(stage_id);
    return found == stage_button_dict.end() ? nullptr : found->second.Get();
}

void BtnHolder::SetActiveQuestBtn(int32_t stage_id, bool status) {
    if (BtnQuest* const button = FindButton(stage_id)) button->gameObject->SetActive(status);
}

// What has just opened stays covered until the road has reached it before the player's eyes.
bool BtnHolder::IsCovered(int32_t stageID) const {
    const IDataRepository& store = Context::data();
    const auto stage = store.GetStageData(mapID, stageID);
    if (stage && stage->individual && stage->individual->is_open) return false;
    return store.GetAreaData(mapID, 1)->difficulty <= 1 && store.isNewOpen(static_cast<MapElement>(mapID), stageID);
}

void BtnHolder::initButtonStatus() {
    for (MapQuestData& square : questData) {
        const int32_t stage = square.getStageID();
        if (square.getButton()) square.setStat(square.getButton()->initStat(mapID, stage, IsCovered(stage)));
    }
    rewardCheck();
}

void BtnHolder::pushButtonStatus() {
    const auto& progress = Context::data().GetQuestProgress();
    for (const MapQuestData& square : questData) {
        if (square.getButton()) progress->setSquareState(square.getStageID(), square.getButton()->getStat());
    }
}

// Each button hangs out what its quests still have to give.
void BtnHolder::rewardCheck() {
    const IDataRepository& store = Context::data();
    const View* const view = View::getInstance();
    const int32_t level = view ? store.getClearLevel(view->getLastMapStageID(static_cast<MapElement>(mapID))) : 0;
    for (const MapQuestData& square : questData) {
        const auto stage = store.GetStageData(mapID, square.getStageID());
        if (!stage || !stage->master || !square.getButton()) continue;
        std::vector<std::string> pictures;
        for (const int32_t id : stage->master->quest_list) {
            const auto quest = store.GetQuestData(id);
            if (!quest) continue;
            const auto& info = quest->individual;
            const bool isMasked = info && info->release_condition && info->release_condition->is_mask;
            const bool counts = !info || (quest->master->difficulty == level + 1 && (isMasked || !info->is_clear));
            if (counts && !quest->master->fukidash_img.empty()) pictures.push_back(quest->master->fukidash_img);
        }
        if (!pictures.empty()) square.getButton()->setInfoPiece(pictures);
    }
}

BtnHolder::Select BtnHolder::getParam(int32_t stageID) const {
    const auto found = std::ranges::find(questData, stageID, &MapQuestData::getStageID);
    return found == questData.end() ? nullptr : found->getQuestSelect();
}

void BtnHolder::ChangeZoomPoint(bool isZoomOut) {
    for (const MapQuestData& square : questData) {
        if (square.getButton()) square.ChangeZoomPoint(isZoomOut);
    }
}

void BtnHolder::initRoad() {
    const int32_t first = std::max(getOpenStageID() - mapID * 1000, 0);
    roadIndex = walkIndex = first;
    setTextureOffset(first, 0);
    mode_->set(State::Wait);
}

int32_t BtnHolder::getOpenStageID() const {
    if (questData.empty()) return -1;
    if (isAllClear()) return questData.back().getStageID();
    for (auto square = questData.rbegin(); square != questData.rend(); ++square) {
        const auto state = square->getButton() ? square->getButton()->getStat() : INVALID;
        if (state >= OPEN && state <= CLEAR_BOSS) return square->getStageID();
    }
    return -1;
}

bool BtnHolder::isAllClear() const {
    const IDataRepository& store = Context::data();
    for (int32_t area = 1; area <= store.totalAreaNum(mapID); ++area) {
        if (store.GetAreaData(mapID, area)->level < 1) return false;
    }
    return true;
}

void BtnHolder::setTextureOffset(int32_t id, float val) {
    if (!meshRoad || !meshRoad->material) return;
    meshRoad->OwnMaterial().SetTextureOffset("_MainTex", {std::max(static_cast<float>(id) - 1 + val, 0.f), 0});
}

bool BtnHolder::setPoint(int32_t square) {
    if (square < 0 || static_cast<size_t>(square) >= questData.size()) return false;
    const int32_t end = questData[static_cast<size_t>(square)].getPaintID();
    if (end >= 0 && end >= roadIndex) {
        roadIndex = end;
        mode_->set(State::RouteDraw);
    }
    return false;
}

void BtnHolder::RouteDraw_Proc() {
    count = std::min(count + Speed * Engine::Time::Delta(), 1.f);
    setTextureOffset(roadIndex, count);
    if (count >= 1) mode_->set(State::Wait);
}

void BtnHolder::setWalkPoint(int32_t square, std::function<void()> callback) {
    const bool exists = square >= 0 && static_cast<size_t>(square) < questData.size();
    walkIndex = exists ? questData[static_cast<size_t>(square)].getPaintID() : 0;
    onWalkEnd = std::move(callback);
    mode_->set(State::RouteWalk);
}

void BtnHolder::RouteWalk_Init() {
    animeName = walkIndex > 0 && meshAnim ? Engine::Format("RootAnim{0:000}", {walkIndex + 1}) : "";
    if (!animeName.empty() && !meshAnim->HasState(animeName)) animeName.clear();  // a walk that would never end
    if (!animeName.empty()) meshAnim->Play(animeName);
}

void BtnHolder::RouteWalk_Proc() {
    const bool isWalking = !animeName.empty() && !(meshAnim->IsInState(animeName) && meshAnim->NormalisedTime() >= 1);
    if (!isWalking) EndWalk();
}

void BtnHolder::RouteWait_Proc() {
    constexpr float kPause = 0.5f;
    count += Engine::Time::Delta();
    if (count >= kPause) EndWalk();
}

void BtnHolder::EndWalk() {
    mode_->set(State::Wait);
    if (const auto ended = std::exchange(onWalkEnd, nullptr)) ended();
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::BtnHolder)
