#include "scenes/home/View.h"

#include <algorithm>

#include "api/master/Event.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/animation/Easing.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Home {

using Map::Entrance;
using Setting::PrefsManager;
using Util::Context;
using Util::ImageResourceManager;

namespace {

constexpr float scrollEndTime = 0.5f;
constexpr float kBackdropShare = 0.2f;  // how far the landscape moves with the pages

// One step from `now` to `target`, the whole way in `seconds`.
float Approach(float now, float target, float way, float seconds) {
    const float step = way / seconds * Engine::Time::Delta();
    return now < target ? std::min(target, now + step) : std::max(target, now - step);
}

}  // namespace

View* View::Create() {
    if (!instance) {
        instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Home/home", nullptr, "Home", "", ZLKIT::GUI::Layer::BG);
        instance->Setup();
    }
    return instance;
}

void View::Setup() {
    const auto bind = [this](Engine::Button& button, std::function<void()> View::*action) {
        button.onClick.AddListener(this, [this, action] {
            if (const auto callback = this->*action) callback();
        });
    };
    bind(*btnNormal, &View::onClickNormal);
    bind(*btnMulti, &View::onClickMulti);
    bind(*btnOtherQuest, &View::onClickOtherQuest);
    bind(*btnTrial, &View::onClickTrial);
    bind(*btnEventList, &View::onClickEventList);
    bind(*charactorView->btnCharaIllust, &View::onClickCharaIllust);
    btnReturnHome->onClick.AddListener(this, [this] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        ChangePage(Top, true);
    });
    for (FunctionButton* const entrance : Functions()) {
        const auto press = [this, entrance](bool isDown) {
            if (const auto callback = onPressFunction) callback(*entrance, isDown);
        };
        entrance->button->onLongClickEnter = [press] { press(true); };
        entrance->button->onLongClickExit = [press] { press(false); };
        entrance->button->onClick.AddListener(this, [this, entrance] {
            if (const auto callback = onClickFunction) callback(*entrance);
        });
    }
    Entrance::Mark(btnMulti->gameObject, {"Map.Quest.Multi.Join"});
    Entrance::Mark(btnTrial->gameObject, {"Map.EventListDialog"});
    Entrance::Mark(btnEventList->gameObject, {"Home.EventPortalList"});

    SetupMultiButton();
    SetLockButtons();
    SetupTrialIcon();
    SetTicker();
}

void View::SetupMultiButton() { badgeGuildMulti.Show(Map::Badge::CountText(Context::data().guildMultiRoomNum)); }

void View::SetupTowerButton() { towerRoot->SetEnd(Context::data().towerEndTs); }

void View::SetupAdventureButton() {
    const auto running = Context::data().GetAdventureBaseData();
    const std::string name = running ? std::to_string(running->master->event_id) : "non";
    adventureRoot->SetEnd(running ? running->master->end_ts : 0);
    adventureRoot->SetPicture("spr_home_icon_bouken_" + name + ".png");
}

void View::SetupTrialIcon() {
    const auto& cards = Context::data().trialIconCardIdList;
    for (size_t i = 0; i < trialIconImage.size(); ++i) {
        const auto card = i < cards.size() ? Context::data().GetCardDataByBaseId(cards[i]) : nullptr;
        trialIconImage[i]->gameObject->SetActive(card != nullptr);
        if (card) ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(cards[i]), trialIconImage[i]);
    }
}

void View::ChangePage(int32_t pageNum, bool isAnimation, std::function<void()> ended, bool isInit) {
    Util::IDataRepository& store = Context::data();
    SetActivePages(store.SavePageNum, pageNum);
    onChangePageAnim = std::move(ended);
    store.SavePageNum = pageNum;
    pageAnimationStatus = isAnimation;
    scrollDeltaTime = 0;
    originalPos = pageControl.rectTransform->LocalPosition();
    originalPos_BG = pageControl.bgRectTransform->LocalPosition();
    targetPos = pageControl.pageRoot[static_cast<size_t>(pageNum - 1)]->transform->LocalPosition() * -1.f;
    if (pageNum == Top) UpdateDispChara();
    if (!isAnimation) {
        PlaceAt(1);
        EndPageChange();
    }
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->mapMenu().SetActiveBtnAll(pageNum != ChapterSelect);
    // Without events, their list stays among the other quests.
    if (isInit) {
        aminEventList->SetTrigger("start_page" + std::to_string(store.eventOpenStatus ? pageNum : Quests));
    } else if (store.eventOpenStatus) {
        aminEventList->SetTrigger("move_page" + std::to_string(pageNum));
    }
}

void View::SetActivePages(int32_t first, int32_t second) {
    int32_t number = 0;
    for (const auto& page : pageControl.pageRoot) {
        ++number;
        page->SetActive(number == first || number == second);
    }
}

bool View::GetPageActiveStatus(int32_t pageNum) const {
    return pageControl.pageRoot[static_cast<size_t>(pageNum - 1)]->IsActiveSelf();
}

void View::PlaceAt(float share) {
    const auto place = [share](Engine::Transform& strip, const Engine::Vector3& from, const Engine::Vector3& to) {
        strip.SetLocalPosition({from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share, 0});
    };
    place(*pageControl.rectTransform, originalPos, targetPos);
    place(*pageControl.bgRectTransform, originalPos_BG, targetPos * kBackdropShare);
}

void View::EndPageChange() {
    pageAnimationStatus = false;
    SetActivePages(Context::data().SavePageNum, 0);
    if (const auto callback = onChangePageAnim) callback();
}

void View::OnFrame() {
    BgColorChange();
    CharaScaleChange();
    if (!pageAnimationStatus) return;
    scrollDeltaTime += Engine::Time::Delta();
    PlaceAt(Engine::Ease(Engine::Easing::InOutCubic, std::min(scrollDeltaTime / scrollEndTime, 1.f)));
    if (scrollDeltaTime > scrollEndTime) EndPageChange();
}

// Before the chapters, the landscape steps back into the shade,
void View::BgColorChange() {
    constexpr float bgFadeSpeed = 0.5f, storyMapShadowRate = 0.75f;
    const float target = Context::data().SavePageNum == ChapterSelect ? storyMapShadowRate : 1;
    const float now = imgBG->GetColor().r;
    if (now == target) return;
    const float grey = Approach(now, target, 1 - storyMapShadowRate, bgFadeSpeed);
    imgBG->SetColor({grey, grey, grey, 1});
}

// and the leader makes room for them.
void View::CharaScaleChange() {
    constexpr float charaDeflateSpeed = 0.1f, charaDefleteScale = 0.01f;
    Engine::Transform& character = *charactorView->btnCharaIllust->transform;
    const float target = Context::data().SavePageNum == ChapterSelect ? charaDefleteScale : 1;
    const float now = character.LocalScale().x;
    if (now == target) return;
    const float scale = Approach(now, target, 1 - charaDefleteScale, charaDeflateSpeed);
    character.SetLocalScale({scale, scale, scale});
}

void View::UpdateDispChara() {
    const auto& user = Context::data().user;
    const auto leader = user ? Context::data().GetLeaderCardData(user->leader_chara_id) : nullptr;
    if (leader) charactorView->SetCardData(*leader);
}

void View::SetLockButtons() {
    const Util::IDataRepository& store = Context::data();
    if (!store.user) return;
    const auto set = [&](FunctionButton& entrance, bool isHeld) {
        entrance.SetStatus(store.user->rank, store.SaveUserRank_Open, isHeld);
    };
    set(*bringUpRoot, true);
    set(*amuletRoot, true);
    set(*towerRoot, store.towerEndTs > 0);
    set(*adventureRoot, store.GetAdventureBaseData() != nullptr);
    SetupTowerButton();
    SetupAdventureButton();
}

void View::SetEnableEventButton(bool isOpen) {
    animEventListButton->SetEnabled(isOpen && Context::MapEffects);
    imageEventList->SetColor(isOpen ? Engine::Color{1, 1, 1, 1} : FunctionButton::kClosed);
}

bool View::CheckBadgeStatus(const char* prefsKey, int32_t badgeHash) {
    return PrefsManager::GetInt(prefsKey, 0, true) != badgeHash;
}

void View::SetEventBadgeStatus() {
    const Util::IDataRepository& store = Context::data();
    const bool isNew = CheckBadgeStatus(PrefsManager::Home::EVENT_LIST, store.eventBadgeHash);
    objEventListBadge->SetActive(isNew && store.eventOpenStatus);
}

void View::SetAmuletBadgeStatus() {
    amuletRoot->SetBadge(CheckBadgeStatus(PrefsManager::Home::AMULET, Context::data().amuletBadgeHash));
}

void View::SetTrialBadgeStatus() {
    badgeTrial->SetActive(CheckBadgeStatus(PrefsManager::Home::TRIAL, Context::data().trialBadgeHash));
}

void View::SetStoryMapSelectList(Model& model) {
    const auto enter = [this](const Model::MapPtr& map) {
        if (const auto callback = onClickStoryMap) callback(map);
    };
    storyMapSelectListView->SetupStoryMapList(model, enter, [this] { ChangePage(Top, true); });
}

}  // namespace Ivra::Scenes::Home

REGISTER_COMPONENT(Ivra::Scenes::Home::View)
VIEW_TEMPLATE("Prefabs/Home/home", Ivra::Scenes::Home::View)
