#include "scenes/cards/filter/AccordionItem.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::CardFilter {

void AccordionItem::Setup(bool isExpanded) {
    isExpanded_ = isExpanded;
    btnSelectButton->onClick.AddListener(this, [this] { OnClickItem(); });
    Show(isExpanded ? 1.f : 0.f);
}

void AccordionItem::SetCheckMark(const std::string& names) {
    badge->SetActive(!names.empty());
    txtChosen->SetText(names);
}

void AccordionItem::OnClickItem() {
    if (isMoving_) return;
    isExpanded_ = !isExpanded_;
    StartRoutine(Expand());
}

Engine::Routine AccordionItem::Expand() {
    isMoving_ = true;
    for (float time = 0; time < EXPAND_DURATION; time += Engine::Time::Delta()) {
        const float share = time / EXPAND_DURATION;
        Show(isExpanded_ ? share : 1 - share);
        co_await Engine::NextFrame{};
    }
    Show(isExpanded_ ? 1.f : 0.f);
    isMoving_ = false;
}

void AccordionItem::Show(float share) {
    Engine::Transform& items = *controlItemsRoot->transform;
    controlItemsRoot->gameObject->SetActive(share > 0);
    items.SetSize({items.Size().x, controlItemsRoot->PreferredSize().y * share});
    imgArrow->SetSprite(isExpanded_ ? spriteOpen : spriteClosed);
}

}  // namespace Ivra::Scenes::Common::CardFilter

REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::AccordionItem)
