#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/growth/evolve_effect/Scene.h"
#include "scenes/growth/limit_bonus/ResetAnim.h"
#include "scenes/growth/target/Scene.h"

using Gallery::Cast;
using namespace Ivra::Scenes::BringUp;

GALLERY_SCENE(Evolution) {
    Cast::Load();
    stage.isRestless = true;
    auto* view = stage.Make<EvolveEffect::View>(R"({ "template": "Prefabs/BringUp/evolve_scene" })");
    const auto before = Cast::Make(2010004, 40, 1), after = Cast::Make(2020004, 1, 1);
    view->SetupCardDetailData(after);
    view->SetEnableCloseButton(false);
    view->objCardIntroduction->SetActive(false);
    view->stage->Show(*before, before->baseId());
    view->eventEvolve->onEvent = [view, after](int32_t id) {
        if (id == 0) view->stage->Show(*after, after->baseId());
    };
    stage.Step(
        "unfold", [view] { view->animatorEvolve->SetTrigger("entry"); }, 3.5f);
}

GALLERY_SCENE(CardGrowth) {
    Cast::Load();
    stage.isRestless = true;
    auto* view = stage.Make<Target::View>(R"({ "template": "Prefabs/BringUp/power_up_top" })");
    view->SetCardData(Cast::Make(2010004, 12, 3));
    view->EndPresentation();
    for (const int32_t levels : {1, 4, 10}) {
        stage.Step(
            std::to_string(levels) + " levels", [view, levels] { view->StartRoutine(view->StartLvUpAnim(levels)); },
            0.7f);
    }
    stage.Step(
        "boosts", [view] { view->StartRoutine(view->StartKoedamaUpAnim(true, true)); }, 0.7f);
}

GALLERY_SCENE(LimitBonusReset) {
    Cast::Load();
    stage.isRestless = true;
    auto* view =
        stage.Make<LimitBonusTop::LimitBonusResetAnim>(R"({ "template": "Prefabs/Result/limit_bonus_reset" })");
    const auto card = Cast::Make(2020004, 50, 9);
    view->stage->Show(*card, card->baseId());
    stage.Step(
        "smooth", [view] { view->anim->SetTrigger("entry"); }, 1);
}
