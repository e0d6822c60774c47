#include "widgets/KanaFramePart.h"

#include <algorithm>

#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/effects/TextEffects.h"

REGISTER_COMPONENT(Ivra::Scenes::Common::KanaFramePart)

namespace Ivra::Scenes::Common {

namespace {

constexpr size_t kMostLetters = 6;

bool IsInQuiz() {
    const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
    if (!scene || scene->sceneName() != "Ivra.Scenes.Battle.Scene") return false;
    const auto battle = Util::Context::data().selectedBattleData;
    return battle && battle->IsQuiz();
}

std::string Join(const std::vector<Kana>& kanas, size_t most = SIZE_MAX) {
    std::string letters;
    for (size_t i = 0; i < std::min(most, kanas.size()); ++i) letters += kanas[i].String();
    return letters;
}

}  // namespace

void KanaFramePart::SetKana(const std::shared_ptr<CharaData>& charaData, bool fullRelease) {
    charaData_ = charaData;
    if (charaData_) SetKanaFrame(charaData_->GetAllKanas(!fullRelease), fullRelease);
}

void KanaFramePart::SetKana(const std::shared_ptr<CardData>& cardData, bool fullRelease) {
    SetKana(std::make_shared<CharaData>(cardData), fullRelease);
}

void KanaFramePart::ShowKanaAbilityM(bool enable) {
    const bool isShown = enable && kanaChangeType != KanaChangeType::None;
    if (kanaAbilityRoot) kanaAbilityRoot->SetActive(isShown);
    if (txtKanaAbility) txtKanaAbility->SetEnabled(isShown);
    if (imgKanaAbility) imgKanaAbility->SetEnabled(isShown);
}

void KanaFramePart::SetKanaFrame(const std::vector<Kana>& kanas, bool fullRelease) {
    kanas_ = kanas;
    const int32_t family = charaData_->Rarity() > 4 ? 1 : 0;
    imgKanaBg->SetSprite(Engine::Resources::LoadSprite(
        Engine::Format("Sprites/Kana/M/kana_frame_{0:0}_{1:0}", {family, charaData_->KanaElement()})));
    ShowAbility(fullRelease);
    ShowLetter();
}

void KanaFramePart::ShowAbility(bool fullRelease) {
    static constexpr const char* names[] = {"daku", "ninni", "henkan", "quiz"};  // by KanaChangeType

    const bool isInQuiz = IsInQuiz();
    kanaChangeType = isInQuiz            ? KanaChangeType::All
                     : kanas_.size() < 2 ? KanaChangeType::None
                                         : FindChangeType(fullRelease);
    ShowKanaAbilityM(true);
    if (!txtKanaAbility || kanaChangeType == KanaChangeType::None) return;
    const auto kind = static_cast<size_t>(kanaChangeType);
    txtKanaAbility->SetText(isInQuiz ? "50音" : Join(kanas_, kMostLetters));
    if (kind < txtAbilityMaterial.size()) txtKanaAbility->SetMaterial(txtAbilityMaterial[kind]);
    if (imgKanaAbility) {
        const auto icon = Engine::Format("Sprites/Kana/Conversion/Ability_{0}", {names[kind]});
        imgKanaAbility->SetSprite(Engine::Resources::LoadSprite(icon));
    }
}

KanaFramePart::KanaChangeType KanaFramePart::FindChangeType(bool fullRelease) const {
    if (charaData_->BadStatus.IsAffectValidated(Battle::BadStateType::Curse)) return KanaChangeType::Normal;
    const auto& master = charaData_->param->master();
    if (master && master->kana_ability_id == 1) return KanaChangeType::Line;
    return charaData_->GetAddAbilityKanas(!fullRelease).empty() ? KanaChangeType::Normal : KanaChangeType::Add;
}

void KanaFramePart::ShowLetter() {
    constexpr int SmallSize = 46, Size = 56;

    if (isInit) defaultTextPos = txtKana->transform->LocalPosition();
    isInit = false;
    const Kana& kana = charaData_->Kana;
    const bool isSmall = kana.Option() == KanaConfig::Lower;
    Engine::TextStyle style = txtKana->Style();
    style.size = isSmall ? SmallSize : Size;
    txtKana->SetStyle(style);
    txtKana->transform->SetLocalPosition(defaultTextPos + (isSmall ? Engine::Vector3{7, -1.5f} : Engine::Vector3{}));
    const bool isCursed = charaData_->BadStatus.IsAffectValidated(Battle::BadStateType::Curse);
    txtKana->SetText(isCursed ? "<color=#bbbbbb>" + kana.String() + "</color>" : kana.String());
    if (auto* outline = txtKana->GetComponent<Outline8>()) {
        outline->effectColor = isCursed ? Engine::Color{0, 0, 0, 1} : Engine::Color{};
        outline->Refresh();
    }
}

void KanaFramePart::UpdateKanaExtraAbility() {
    if (!charaData_) return;
    const std::vector<Kana> kanas = charaData_->GetAllKanas(true);
    if (Join(kanas) == Join(kanas_) || (kanas.size() < 2 && kanas_.size() < 2)) return;
    const auto isCurrent = [this](const Kana& kana) { return kana.Char() == charaData_->Kana.Char(); };
    if (!kanas.empty() && std::ranges::none_of(kanas, isCurrent)) charaData_->Change(kanas.front());
    SetKanaFrame(kanas, false);
    if (textUniqLayout) textUniqLayout->AddTextFx();
    SePlayer::Play(Sound::BATTLE::SE_CARD_SET);
}

}  // namespace Ivra::Scenes::Common
