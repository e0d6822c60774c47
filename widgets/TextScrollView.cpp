#include "widgets/TextScrollView.h"

#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"

namespace Ivra::Scenes::Common {

void TextScrollView::OnCreate() {
    Engine::Transform& text = *scrollTxt->transform;
    auto* window = Engine::SceneObject::Create("text_scroll", text.Parent());
    window->AddComponent<Engine::RectMask>();
    window->transform->SetAnchors(text.AnchorMin(), text.AnchorMax());
    window->transform->SetPivot(text.Pivot());
    window->transform->SetAnchoredPosition(text.AnchoredPosition());
    window->transform->SetSize({maxTextSize, text.Size().y});
    window->transform->SetSiblingIndex(text.SiblingIndex());
    text.SetParent(window->transform, false);
    text.SetAnchors({0, 0}, {1, 1});
    text.SetOffsets({}, {});
}

void TextScrollView::OnFrame() {
    if (scrollTxt->GetText() == currentText) return;
    currentText = scrollTxt->GetText();
    ReStart();
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::TextScrollView)
