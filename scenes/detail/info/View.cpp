#include "scenes/detail/info/View.h"

#include "api/master/Card.h"
#include "assets/sound/SoundResource.h"
#include "assets/sound/VoicePlayer.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/effects/SortingControls.h"
#include "framework/ui/text/Manager.h"
#include "widgets/Bone2DModel.h"
#include "widgets/CharaAuraView.h"

namespace Ivra::Scenes::Common::Charadetail::Info {

using IVKT::Sound::SoundResource;
using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Charadetail/charadetail_info", [](View& view) { view.Setup(); }, "Charadetail.Info");
}

void View::Setup() {
    Setup(TextTable::GetText("charadetail_info_title"), "", {}, Dialog::Size::Default, false, {});
    charaAura = Battle::CharaAuraView::Create(charaAuraPos);
    charaAura->SetLayer(static_cast<int32_t>(MeshOderInLayerCntrl::OderInLayerName::FgUI));
    btnCharaIllust->onClick.AddListener(this, [this] {
        if (const auto callback = onClickCharaIllust) callback();
    });
    btnMetamorphose->onClick = [this] {
        if (const auto callback = onClickMetamorphose) callback();
    };
    beforeTab->onValueChanged.AddListener(this, [this](bool isOn) {
        if (const auto callback = onValueChangedBeforeTab) callback(isOn);
    });
    afterTab->onValueChanged.AddListener(this, [this](bool isOn) {
        if (const auto callback = onValueChangedAfterTab) callback(isOn);
    });
    beforeCheck->SetActive(false);
    afterCheck->SetActive(false);
    SetEnableMetamorphoseButton(false);
    SetFukidashi("");
}

void View::OnAnimetionEvent(int32_t param) {
    constexpr int32_t kEntered = 2;
    if (param == kEntered) eventEntryDialogComplete = true;
    Dialog::View::OnAnimetionEvent(param);
}

void View::SetCardData(CardPtr card, std::function<void(CardPtr card)> completed) {
    SetCardBasicData(*card);
    if (character_) character_->Delete();
    character_ = nullptr;
    ++shownCount_;
    loading_.Stop();
    loading_ = StartRoutine(Load(std::move(card), std::move(completed)));
}

void View::SetCardBasicData(const CardData& card) {
    constexpr const char* kPedestal = "Sprites/Pedestal/spr_chara_bgrare_{0:000000}";
    const Http::Card::CardBase& row = *card.master();
    txtCharaName->SetText(row.name);
    txtCharaYomi->SetText(row.card_yomi == row.name ? "" : row.card_yomi);
    txtCharaDesc->SetText(textHyphenation ? textHyphenation->GetFormatedText(row.card_world) : row.card_world);
    cvObj->SetActive(!row.voice_actor.empty());
    cvText->SetText(TextTable::GetText("charadetail_cv", {row.voice_actor}));
    const bool hasOnePicture = row.is_only_evolved || card.IsModeShifted();
    const char* const skin = row.is_skin_lock ? "charadetail_display_noswitch" : "charadetail_display_switch";
    skinText->SetText(hasOnePicture ? "" : TextTable::GetText(skin));
    for (size_t i = 0; i < imgRarities.size(); ++i) {
        imgRarities[i]->gameObject->SetActive(static_cast<int32_t>(i) < row.rarity);
    }
    kanaFrame->SetKana(std::make_shared<CardData>(card), false);
    imgCharaBase->SetSprite(
        Util::Context::data().resourcesContainer().LoadSprite(Engine::Format(kPedestal, {row.rarity - 1})));
    charaAura->SetCard(card);
}

Engine::Routine View::Load(CardPtr card, std::function<void(CardPtr card)> completed) {
    if (VoicePlayer::IsDownloaded()) {
        for (const auto& line : card->CreateVoiceQueue()) {
            if (line.cueSheetName.empty()) continue;
            auto& sheet = voiceResourceCache[line.cueSheetName];
            if (!sheet) sheet = SoundResource::Request(line.cueSheetName);
            while (!sheet->IsDone()) co_await Engine::NextFrame{};
        }
    }
    while (!eventEntryDialogComplete) co_await Engine::NextFrame{};
    Bone2DModel::ShowIn(*this, charaIllust, card->baseId(), [=, this, count = shownCount_](Bone2DModel* shown) {
        if (count != shownCount_) {  // another one was asked for in the meantime
            if (shown) shown->Delete();
            return;
        }
        character_ = shown;
        completed(card);
    });
}

void View::SetMetamorphoseLabel(bool isMetamorphose) {
    metamorphoseLabel->SetText(
        TextTable::GetText(isMetamorphose ? "chara_detail_before_change" : "chara_detail_after_change"));
    leftArrow->SetActive(isMetamorphose);
    rightArrow->SetActive(!isMetamorphose);
}

void View::SetInteractableTab(bool before, bool after) {
    TabObj->SetActive(before || after);
    skinText->gameObject->SetActive(before || after);
    beforeTab->SetInteractable(before);
    afterTab->SetInteractable(after);
    objOnDark->SetActive(!after);
}

void View::SetEnableTab(bool isEnabled) {
    beforeTab->SetEnabled(isEnabled);
    afterTab->SetEnabled(isEnabled);
}

void View::SelectTab(bool isAfter) { (isAfter ? afterTab : beforeTab)->SetOnSilently(true); }

void View::SetCheck(bool isAfter) {
    beforeCheck->SetActive(!isAfter);
    afterCheck->SetActive(isAfter);
}

void View::SetFukidashi(const std::string& text) {
    objFukidashi->SetActive(!text.empty());
    txtFukidashi->SetText(text);
}

void View::PlayVoice(const std::string& cueSheet, int32_t cue) {
    if (voiceResourceCache.empty()) return;
    VoicePlayer::Play(cueSheet, cue);
    if (character_) character_->StartLipSync();
}

void View::StopVoice() {
    if (voiceResourceCache.empty()) return;
    VoicePlayer::Stop();
    if (character_) character_->StopLipSync();
}

}  // namespace Ivra::Scenes::Common::Charadetail::Info

REGISTER_COMPONENT(Ivra::Scenes::Common::Charadetail::Info::View)
VIEW_TEMPLATE("Prefabs/Charadetail/charadetail_info", Ivra::Scenes::Common::Charadetail::Info::View)
