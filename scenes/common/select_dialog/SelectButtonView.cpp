#include "scenes/common/select_dialog/SelectButtonView.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::SelectDialog {

void SelectButtonView::Setup(const std::string& item, SelectType type, bool default_status) {
    select_data = item;
    objTxtRoot->SetActive(type == SelectType::Text);
    img->gameObject->SetActive(type == SelectType::Image);
    if (type == SelectType::Text) txt->SetText(item);
    if (type == SelectType::Image) Util::ImageResourceManager::LoadFromAB(item, img);
    toggle->onValueChanged.AddListener(this, [this](bool isOn) {
        if (const auto callback = onValueChanged) callback(select_data, isOn);
    });
    toggle->SetOn(default_status);
}

void SelectButtonView::ShowCaption(const std::string& caption) {
    objTxtRoot->SetActive(true);
    txt->SetText(caption);
}

}  // namespace Ivra::Scenes::Common::SelectDialog

REGISTER_COMPONENT(Ivra::Scenes::Common::SelectDialog::SelectButtonView)
