#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/Material.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/GUITextUniqLayout.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Common {

class CardData;
class CharaData;

// The letter that a card carries, in a frame of the letter's element and the card's rarity, and beside it the letters
// that it can switch to.
class KanaFramePart : public Engine::Component {
public:
    // Why the card has more than one letter.
    enum class KanaChangeType : int32_t { None = -1, Normal, Add, Line, All, Max };

    // `fullRelease` counts the letters of all abilities that the card may ever have.
    void SetKana(const std::shared_ptr<CharaData>& charaData, bool fullRelease);
    void SetKana(const std::shared_ptr<CardData>& cardData, bool fullRelease);
    // In battle.
    void SetKanaM(const std::shared_ptr<CharaData>& charaData, bool fullRelease) { SetKana(charaData, fullRelease); }
    void ShowKanaAbilityM(bool enable);
    // Abilities come and go in battle: the letters anew, and another one for a letter that is no longer there.
    void UpdateKanaExtraAbility();

protected:
    Engine::Ref<Engine::Image> imgKanaBg;
    Engine::Ref<Engine::Text> txtKana;
    Engine::OptionalRef<Engine::SceneObject> kanaAbilityRoot;  // what the next two stand on
    Engine::OptionalRef<Engine::Image> imgKanaAbility;
    Engine::OptionalRef<Engine::Text> txtKanaAbility;
    Engine::OptionalRef<GUIDesHelper::GUITextUniqLayout> textUniqLayout;  // moves the letters when there are others
    std::vector<Engine::MaterialAsset> txtAbilityMaterial;                // by KanaChangeType

public:
    RECORD(KanaFramePart, imgKanaBg, txtKana, kanaAbilityRoot, imgKanaAbility, txtKanaAbility, textUniqLayout,
           txtAbilityMaterial)

private:
    void SetKanaFrame(const std::vector<Kana>& kanas, bool fullRelease);
    void ShowAbility(bool fullRelease);
    void ShowLetter();
    KanaChangeType FindChangeType(bool fullRelease) const;

    std::shared_ptr<CharaData> charaData_;
    std::vector<Kana> kanas_;  // all that it can switch to
    KanaChangeType kanaChangeType = KanaChangeType::None;
    bool isInit = true;  // the letter's place is still to be read
    Engine::Vector3 defaultTextPos;
};

}  // namespace Ivra::Scenes::Common
