#include "scenes/cards/filter/options/Scene.h"

#include <algorithm>

#include "data/settings/PrefsManager.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::CardFilter::FilterOption {

using Setting::PrefsManager;
using Keys = PrefsManager::Filter;
using TextTable = ZLKIT::Text::Manager;

namespace {

struct OptionMenu {
    const char* Key;
    const char* OptionTitle;

    bool IsOn() const { return PrefsManager::GetBool(Key, false, true); }
};

constexpr OptionMenu kOptions[] = {
    {Keys::OPTION_GIMMICK_FULL_MATCHING, "collection_filter_option_gimmick_full_matching"},
    {Keys::OPTION_RELEASED_ABILITY_KANA_ONLY, "collection_filter_option_released_ability_kana_only"},
    {Keys::OPTION_SUB_ELEMENT, "collection_filter_option_sub_element"},
    {Keys::OPTION_LIMIT_BONUS, "collection_filter_option_limit_bonus"},
    {Keys::OPTION_VALIDATE_IN_BATTLE, "collection_filter_option_validate_in_battle"},
};

}  // namespace

bool IsAnyOn() { return std::ranges::any_of(kOptions, &OptionMenu::IsOn); }

void FilterOptionCellView::Setup(const std::string& title, const std::string& key) {
    optionTitle->SetText(title);
    checkButton->SetBtnStat(PrefsManager::GetBool(key, false, true));
    checkButton->btn().onClick.AddListener(this, [this, key] {
        const bool isOn = !checkButton->GetBtnStat();
        checkButton->SetBtnStat(isOn);
        PrefsManager::SetBool(key, isOn);
    });
}

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/filter_window_option", [](View& view) {
        view.Setup(TextTable::GetText("collection_filter_option"), "", {}, Dialog::Size::Default, false, {});
        for (const OptionMenu& option : kOptions)
            view.filterOptionCell.Instantiate(view.cellRoot)->Setup(TextTable::GetText(option.OptionTitle), option.Key);
    });
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::OnClosed(int32_t index) {
    Engine::Settings::Flush();
    if (const auto callback = Own<Model>().UpdateStatus) callback();
    Dialog::Control::OnClosed(index);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().UpdateStatus = argument->UpdateStatus;
}

}  // namespace Ivra::Scenes::Common::CardFilter::FilterOption

REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::FilterOption::FilterOptionCellView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::FilterOption::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/filter_window_option", Ivra::Scenes::Common::CardFilter::FilterOption::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardFilter::FilterOption)
