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

constexpr float kScrollSeconds = 0.5f;
constexpr float kBackdropShare = 0.2f;  // how far the landscape moves with the pages

// Another list than the player saw last.
bool IsNew(const char* key, int32_t hash) { return PrefsManager::GetInt(key, 0, true) != hash; }

}  // namespace

View* View::Create() {
    if (!instance) {
        instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Home/home", nullptr, "Home", "", ZLKIT::GUI::Layer::BG);
        instance->Setup();
    }
    return instance;
}

void View::Setup() {
    const auto bind = [this](Engine::Button& button, std::function<void()> View::* action) {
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

    const int32_t rooms = Context::data().guildMultiRoomNum;
    badgeGuildMulti.Show(Map::Badge::CountText(rooms));
    SetLockButtons();
    SetupTrialIcon();
    SetTicker();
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
    aminEventList->SetTrigger((isInit ? "start_page" : "move_page") + std::to_string(pageNum));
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
    const float seconds = Engine::Time::Delta();
    MoveBackdrop(seconds);
    if (!pageAnimationStatus) return;
    scrollDeltaTime += seconds;
    PlaceAt(Engine::Ease(Engine::Easing::InOutCubic, std::min(scrollDeltaTime / kScrollSeconds, 1.f)));
    if (scrollDeltaTime > kScrollSeconds) EndPageChange();
}

// Before the chapters, the landscape steps back into the shade.
void View::MoveBackdrop(float seconds) {
    const float target = Context::data().SavePageNum == ChapterSelect ? 0.75f : 1;
    const float now = imgBG->GetColor().r;
    if (now == target) return;
    const float grey = now < target ? std::min(target, now + seconds * 0.5f) : std::max(target, now - seconds * 0.5f);
    imgBG->SetColor({grey, grey, grey, 1});
}

void View::UpdateDispChara() {
    const auto& user = Context::data().user;
    const auto leader = user ? Context::data().GetLeaderCardData(user->leader_chara_id) : nullptr;
    if (leader) charactorView->SetCardData(leader);
}

void View::SetLockButtons() {
    const Util::IDataRepository& store = Context::data();
    if (!store.user) return;
    const auto running = store.GetAdventureBaseData();
    const auto set = [&](FunctionButton& entrance, bool isHeld) {
        entrance.SetStatus(store.user->rank, store.SaveUserRank_Open, isHeld);
    };
    set(*bringUp, true);
    set(*amulet, true);
    set(*tower, store.towerEndTs > 0);
    set(*adventure, running != nullptr);
    tower->SetEnd(store.towerEndTs);
    adventure->SetEnd(running ? running->master->end_ts : 0);
    adventure->SetPicture(
        running ? "spr_home_icon_bouken_" + std::to_string(running->master->event_id) + ".png" : "spr_home_icon_bouken_non.png");
}

void View::SetBadges() {
    const Util::IDataRepository& store = Context::data();
    imageEventList->SetColor(store.eventOpenStatus ? Engine::Color{1, 1, 1, 1} : FunctionButton::kClosed);
    objEventListBadge->SetActive(store.eventOpenStatus && IsNew(PrefsManager::Home::EVENT_LIST, store.eventBadgeHash));
    amulet->SetBadge(IsNew(PrefsManager::Home::AMULET, store.amuletBadgeHash));
    badgeTrial->SetActive(IsNew(PrefsManager::Home::TRIAL, store.trialBadgeHash));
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
