/*
 * Collects what is said in one text, and hands it to the window only when that is opened.
 */
#include "scenes/hub/scenario/engine/Backlog.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Novel {

void BacklogManager::OnCreate() {
    window->SetActive(false);
    closeButton->onClick.AddListener(this, [this] { OnBack(); });
}

void BacklogManager::Open() {
    window->SetActive(true);
    linesText->SetText(lines);
    scroll->SetNormalisedPosition({0, 0});  // the latest line
}

void BacklogManager::Add(const std::string& speaker, const std::string& text) {
    // A blank line goes between entries but not before the first. Text without a speaker gets no
    // line for a name.
    if (!lines.empty()) lines += "\n\n";
    if (!speaker.empty()) lines += "<b>" + speaker + "</b>\n";
    lines += text;
}

void BacklogManager::Clear() {
    lines.clear();
    OnBack();
}

}  // namespace Ivra::Novel

REGISTER_COMPONENT(Ivra::Novel::BacklogManager)
