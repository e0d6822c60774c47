#include "scenes/settings/QRCodeDialog.h"

#include "data/cards/CardData.h"
#include "data/context/ScreenServices.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/QRCodeHelper.h"
#include "engine/base/Files.h"
#include "engine/base/Parse.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/map/entry/cleared/Argument.h"

namespace Ivra::Scenes::QRCode {

using Common::DeckData;
using TextTable = ZLKIT::Text::Manager;

std::optional<std::vector<int32_t>> ReadDeck(std::string_view text) {
    const auto parts = Engine::Split(text, ':');
    if (parts.size() != 2 || parts[0] != "plemxdeck") return std::nullopt;
    std::vector<int32_t> ids;
    for (const std::string_view field : Engine::Split(parts[1], ',')) {
        if (ids.size() == DeckData::MAX_CARD_NUM) break;
        const auto id = Engine::ParseNumber<int32_t>(field);
        if (!id) return std::nullopt;
        ids.push_back(*id);
    }
    ids.resize(DeckData::MAX_CARD_NUM);
    return ids;
}

void View::SetQrImage(const Engine::TextureAsset& picture) {
    QRroot->SetActive(picture != nullptr);
    QRimage->SetTexture(picture);
    btnQrClose->gameObject->SetActive(picture != nullptr);
    btnRead->gameObject->SetActive(picture == nullptr);
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::CreateReady<View>("Prefabs/_Common/qr_dialog", [](View& made) {
        made.Setup(TextTable::GetText("deck_qr_title"), TextTable::GetText("deck_qr_msg"), {},
                   Common::Dialog::Size::Default, {});
        made.SetQrImage(nullptr);
    });
    view_ = view;
    view->btnRead->Setup(TextTable::GetText("deck_qr_read"), [this] { Take(Engine::Input::Clipboard()); });
    view->btnCreate->Setup(TextTable::GetText("deck_qr_create"), [this] { OnClickCreate(); });
    view->btnQrClose->Setup(TextTable::GetText("common_close"), [view] { view->SetQrImage(nullptr); });
}

void Control::OnClickCreate() {
    constexpr int kSize = 256;
    const std::string& deck = Own<Model>().deckidstring;
    if (!deck.empty()) OwnView<View>()->SetQrImage(Util::QRCode::QRCodeHelper::CreateQRCode(deck, kSize, kSize));
}

void Control::OnFrame() {
    Common::Dialog::Control::OnFrame();
    const std::string& file = Engine::Input::DroppedFile();
    if (!isOnTop_ || file.empty()) return;
    const auto bytes = Engine::Files::ReadWhole(file);
    const auto picture = bytes ? Engine::Texture::FromPng(*bytes) : nullptr;
    Take(picture ? Util::QRCode::QRCodeHelper::Read(*picture) : "");
}

void Control::Take(const std::string& text) {
    if (ReadDeck(text)) return SetRecommendDeckDeck(text);
    Util::ScreenServices::current.openDialog({.title = TextTable::GetText("deck_qr_read"),
                                              .msg = TextTable::GetText("deck_qr_read_msg"),
                                              .buttons = {{TextTable::GetText("common_close")}}});
}

void Control::SetRecommendDeckDeck(const std::string& text) {
    const auto ids = ReadDeck(text);
    if (!ids) return;
    std::vector<std::shared_ptr<Common::CardData>> cards;
    for (const int32_t id : *ids) {
        cards.push_back(repository->GetCardBase(id) ? Common::CardData::GetMaxCard(id) : nullptr);
    }
    OwnView<View>()->SetQrImage(nullptr);
    namespace ClearDeck = Map::Quest::Entry::ClearDeck;
    const auto deck = std::make_shared<DeckData>(1, std::move(cards), 0);
    ZLKIT::Scene::Manager::AddScene(
        "Map.Quest.Entry.ClearDeck",
        std::make_shared<ClearDeck::Argument>(ClearDeck::DeckEditType::SampleDeck, ClearDeck::DefaultTabType::Left,
                                              deck, nullptr, nullptr),
        {}, true);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().deckidstring = argument->deckidstring;
}

}  // namespace Ivra::Scenes::QRCode

REGISTER_COMPONENT(Ivra::Scenes::QRCode::View)
VIEW_TEMPLATE("Prefabs/_Common/qr_dialog", Ivra::Scenes::QRCode::View)
REGISTER_SCENE(Ivra::Scenes::QRCode)
