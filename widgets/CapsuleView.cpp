/*
 * Dresses a capsule for one prize and passes two moments of its animation on to whoever listens.
 * Setup keeps the prize, because the event of the opening hands it over later.
 */
#include "widgets/CapsuleView.h"

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

CapsuleView* CapsuleView::Create(const Prize& gacha_item, Engine::Transform* root) {
    auto* view = ZLKIT::GUI::Manager::Create<CapsuleView>("Prefabs/Gacha/cardicon_capsuleOpen", root);
    if (view) view->Setup(gacha_item);
    return view;
}

void CapsuleView::Setup(const Prize& prize) {
    eventReceiver->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
    gacha_item = prize;
    const bool isCard = prize->type == Server::Define::Game::PRIZE_TYPE_CHARACTER;
    // Null for things, which therefore get no letter and the colour at index 0.
    const auto card = isCard ? Util::Context::data().GetCardDataByBaseId(prize->item_id) : nullptr;
    const auto rarity = static_cast<size_t>(card ? card->Rarity() : 0);
    const std::string letter = card ? CharaData(card).Kana.String() : "";
    txtLeft->SetText(letter);
    txtRight->SetText(letter);
    // A rarity without a colour leaves the halves as they are. A negative one becomes a huge
    // number through the cast and ends here, too.
    if (rarity >= capsuleColors.size()) return;
    imageLeft->SetColor(capsuleColors[rarity]);
    imageRight->SetColor(capsuleColors[rarity]);
}

void CapsuleView::OnAnimationEvent(int32_t id) {
    enum { HasEntered = 0, Opens = 1 };
    // Each callback is copied before the call, so that it may replace or clear its own member
    // while it runs.
    if (const auto callback = animeEvent_CapsuleEntryFinish; id == HasEntered && callback) callback();
    if (const auto callback = animeEvent_CapsuleOpenStart; id == Opens && callback) callback(gacha_item);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CapsuleView)
VIEW_TEMPLATE("Prefabs/Gacha/cardicon_capsuleOpen", Ivra::Scenes::Common::CapsuleView)
