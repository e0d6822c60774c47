#include "api/card/Card.h"
#include "api/gacha/Gacha.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/growth/evolve_effect/Scene.h"
#include "scenes/growth/limit_bonus/ResetAnim.h"
#include "scenes/lottery/summon/Scene.h"

// What growth and draws play before the player's eyes, each from its beginning to its end.

using Gallery::Cast;
namespace Evolution = Ivra::Scenes::BringUp::EvolveEffect;
using Reset = Ivra::Scenes::BringUp::LimitBonusTop::LimitBonusResetAnim;
namespace Summon = Ivra::Scenes::Gacha::Summon;

namespace {

constexpr int32_t kYoung = 2010001, kEvolved = 2020001;

template <class View>
View* OnSheet(Gallery::Stage& stage, View* view) {
    view->transform->SetParent(stage.Sheet(), false);
    return view;
}

// A draw of four characters, better than it seemed at first.
void GiveDraw() {
    auto& last = Ivra::Util::Context::data().GachaRepository().GachaData;
    last = std::make_shared<Ivra::Scenes::Common::GachaData>();
    auto& draw = *last;
    for (const int32_t id : {kYoung, 2010005, 2010012, 2011529}) {
        draw.cards.push_back(std::make_shared<Ivra::Http::Card::CardInfo>(*Cast::Make(id, 1, 1)->individual));
        auto prize = std::make_shared<Ivra::Http::Gacha::GachaItem>();
        prize->type = 1;
        prize->item_id = id;
        prize->num = 1;
        draw.prizes.push_back(prize);
    }
    draw.effectTypes = {1, 2, 2, 4};
}

}  // namespace

GALLERY_SCENE(Evolution) {
    Cast::Load();
    stage.isRestless = true;
    auto* view = OnSheet(stage, Evolution::View::Create());
    const auto card = Cast::Make(kYoung, 40, 9), evolved = Cast::Make(kEvolved, 1, 9);
    view->SetupCardDetailData(evolved);
    view->eventEvolve->onEvent = [view, evolved](int32_t id) {
        if (id == 0) view->stage->Show(*evolved, evolved->baseId());
        view->SetEnableCloseButton(id == 1);
    };
    view->stage->Show(*card, card->baseId());
    stage.Step(
        "unfold", [view] { view->animatorEvolve->SetTrigger("entry"); }, 6);
}

GALLERY_SCENE(LimitBonusReset) {
    Cast::Load();
    stage.isRestless = true;
    OnSheet(stage, Reset::Create(*Cast::Make(kYoung, 40, 9)));
}

GALLERY_SCENE(WordTreeDraw) {
    Cast::Load();
    GiveDraw();
    stage.isRestless = true;
    auto* view = OnSheet(stage, Summon::View::Create());
    view->Setup();
    stage.Step(
        "it sways", [] {}, 4);
    stage.Step(
        "shake the tree", [view] { view->btnTap->onClick.Invoke(); }, 8);
    stage.Step(
        "the capsules fall", [&stage] { OnSheet(stage, Summon::GachaDrop::Create([] {})); }, 3);
}
