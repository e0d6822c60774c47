#include "scenes/competition/introduction/Scene.h"

#include <algorithm>

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::Introduction {

void View::Setup() {
    using TextTable = ZLKIT::Text::Manager;
    Setup(TextTable::GetText("competition_introduction_title"), "", {}, Dialog::Size::Default, {});
    pagination->Init(maxPageNum, 0);
    prevButton->Setup(TextTable::GetText("competition_introduction_prev"), [this] { SetPage(nowPageNum - 1); });
    nextButton->Setup(TextTable::GetText("competition_introduction_next"), [this] { SetPage(nowPageNum + 1); });
    endButton->Setup(TextTable::GetText("competition_introduction_end"), [this] { Close(0); });
    SetPage(0);
}

void View::SetPage(int32_t page) {
    nowPageNum = std::clamp(page, 0, maxPageNum - 1);
    const bool isLast = nowPageNum == maxPageNum - 1;
    pagination->SetIndex(nowPageNum);
    prevButton->gameObject->SetActive(nowPageNum > 0);
    nextButton->gameObject->SetActive(!isLast);
    endButton->gameObject->SetActive(isLast);
    constexpr const char* kTexts[maxPageNum] = {"competition_introduction_1", "competition_introduction_2",
                                                "competition_introduction_3"};
    pageTxt->SetText(ZLKIT::Text::Manager::GetText(kTexts[nowPageNum]));
    Util::ImageResourceManager::LoadFromAB(CompetitionUtil::GetIntroductionFileName(nowPageNum + 1), introductionImage);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Competition/competition_introduction", [](View& view) { view.Setup(); }, "Competition");
}

}  // namespace Ivra::Scenes::Competition::Introduction

REGISTER_COMPONENT(Ivra::Scenes::Competition::Introduction::View)
VIEW_TEMPLATE("Prefabs/Competition/competition_introduction", Ivra::Scenes::Competition::Introduction::View)
REGISTER_SCENE(Ivra::Scenes::Competition::Introduction)
