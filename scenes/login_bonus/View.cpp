#include "assets/sound/SePlayer.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/ItemTray.h"
#include "scenes/login_bonus/Scene.h"

namespace Ivra::Scenes::LoginBonus {

using TextTable = ZLKIT::Text::Manager;
using Util::ImageResourceManager;

namespace {

// A character or a thing, and how many when the day brings only that.
template <class Place>
void ShowPicture(const Place& place, const LoginBonusBase& day) {
    const bool isChara = ImageResourceManager::isChara(day.icon);
    place.imgCard->gameObject->SetActive(isChara);
    place.imgItem->gameObject->SetActive(!isChara);
    ImageResourceManager::LoadFromAB(day.icon, isChara ? place.imgCard : place.imgItem);
    const bool isOne = day.items.size() == 1;
    place.txtNumBg->SetActive(isOne);
    place.txtNum->SetText(isOne ? "×" + std::to_string(day.items.front()->num) : "");
}

}  // namespace

void LoginBonusIconView::SetData(const LoginBonusBase& day, int32_t today) {
    ShowPicture(*this, day);
    const bool isChara = ImageResourceManager::isChara(day.icon);
    imgBg->gameObject->SetActive(!isChara);
    imgSpecial->gameObject->SetActive(!isChara && day.is_special);
    objRibbon->SetActive(day.is_special);
    txtDay->SetText(TextTable::GetText("login_bonus_days", {day.day}));
    imgStamp->gameObject->SetActive(day.day < today);
    imgDarkBg->gameObject->SetActive(day.day < today);
    if (day.day < today) animStamp->SetTrigger("stay");
}

void View::Setup(const LoginBonusInfo& bonus) {
    Setup(std::nullopt, "", {}, Dialog::Size::Default, false, true, {});
    btnClose->Setup(TextTable::GetText("common_close"), [this] {
        if (const auto callback = onClickClose) callback();
    });
    EnableCloseButton(false);
    btnItem->onClick.AddListener(this, [this] {
        if (const auto callback = onClickReward; callback && nextBonus) callback(nextBonus);
    });
    txtDesc->SetText(bonus.desc);
    StartRoutine(ImageResourceManager::LoadTextureFromAB(imgBanner, bonus.banner));
}

void View::EnableCloseButton(bool isEnabled) {
    btnClose->EnableButton(isEnabled);
    SetEnabledCloseButton(isEnabled);
}

void View::ShowNextSpecial(const DayPtr& day, int32_t today, const char* trigger) {
    nextBonus = day;
    animNextBonus->SetTrigger(trigger);
    if (!day) return;
    const int32_t bonusDay = day->day - today;
    txtDay->SetText(TextTable::GetText("login_bonus_days", {day->day}));
    txtNextBonus->SetText(bonusDay > 0 ? TextTable::GetText("loginbonus_next_num", {bonusDay})
                                       : TextTable::GetText("loginbonus_next_today"));
    ShowPicture(*this, *day);
    imgFrame->gameObject->SetActive(!ImageResourceManager::isChara(day->icon));
}

LoginBonusIconView* View::AddDays(const LoginBonusInfo& bonus) {
    LoginBonusIconView* todays = nullptr;
    for (const DayPtr& day : bonus.bonus_base) {
        auto* const icon = ZLKIT::GUI::Manager::Create<LoginBonusIconView>("Prefabs/LoginBonus/loginbonus_icon",
                                                                           tranPanel, "LoginBonus");
        icon->SetData(*day, bonus.today);
        icon->btnItem->onClick.AddListener(this, [this, day] {
            if (const auto callback = onClickReward) callback(day);
        });
        if (day->day == bonus.today) todays = icon;
    }
    Common::FitTray(*this, *tranPanel);
    return todays;
}

}  // namespace Ivra::Scenes::LoginBonus

REGISTER_COMPONENT(Ivra::Scenes::LoginBonus::LoginBonusIconView)
VIEW_TEMPLATE("Prefabs/LoginBonus/loginbonus_icon", Ivra::Scenes::LoginBonus::LoginBonusIconView)
REGISTER_COMPONENT(Ivra::Scenes::LoginBonus::View)
VIEW_TEMPLATE("Prefabs/LoginBonus/loginbonus_window", Ivra::Scenes::LoginBonus::View)
