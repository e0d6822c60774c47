#include "scenes/cards/sort/Scene.h"

#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::CardSort {

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/sort_window", [](View& view) {
        view.Setup({}, "", {}, Dialog::Size::Default, false, {});
        SetupButton(*view.btnSort, "collection_sort", view.onClickSort);
        std::vector<Engine::Toggle*> toggles = {view.btnDESC, view.btnASC};
        for (const auto& button : view.btnTypes) {
            button->toggle->SetOnSilently(button->button_type == SortTool::GetSortType());
            toggles.push_back(button->toggle);
        }
        view.btnASC->SetOnSilently(SortTool::IsAscending());
        view.btnDESC->SetOnSilently(!SortTool::IsAscending());
        for (Engine::Toggle* toggle : toggles) {
            toggle->onValueChanged.AddListener(&view, [](bool isOn) {
                if (isOn) SePlayer::Play(Sound::COMMON::SE_DECISION);
            });
        }
    });
}

void View::WritePrefs() const {
    BUTTON_TYPE type = SortTool::GetSortType();
    for (const auto& button : btnTypes) {
        if (button->toggle->IsOn()) type = button->button_type;
    }
    SortTool::Store(type, btnASC->IsOn());
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickSort = [this] { OnClickSort(); };
}

void Control::OnClickSort() {
    OwnView<View>()->WritePrefs();
    if (auto* list = CardCollectionView::GetInstance()) {
        SortTool::CreateCharaIconList(list->GetContents().cardDataList, Own<Model>().check_mark_card_list);
    }
    OnClickClose();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().check_mark_card_list = argument->check_mark_card_list;
    Own<Model>().closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::CardSort

REGISTER_COMPONENT(Ivra::Scenes::Common::CardSort::BtnView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardSort::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/sort_window", Ivra::Scenes::Common::CardSort::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardSort)
