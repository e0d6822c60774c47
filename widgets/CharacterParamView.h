#pragma once

#include <cstdint>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "widgets/KanaFramePart.h"

namespace Ivra::Scenes::Common {

class Bone2DModel;

// A character at large: his figure on a pedestal, his name, what he is, his letter, and how much luck the player's card
// of him has.
class CharacterParamView : public Engine::Component {
public:
    // The card as good as it can get, and what a trial says of it.
    void SetTrialDetail(int32_t cardId, const std::string& trialDescription);
    void SetCharaStatus(int32_t cardId, bool isParameterMax);
    void SetLuck(int32_t card_id);
    void SetLuck(int32_t luck, int32_t luck_max);
    void SetKana(int32_t cardId, bool isParameterMax);
    void UpdateCharaModel(int32_t charaId);

protected:
    Engine::OptionalRef<Engine::Text> _txtName;
    Engine::OptionalRef<Engine::Image> _imageRarity, _imageRace, _imageElement;
    Engine::OptionalRef<KanaFramePart> _kanaFramePart;
    Engine::OptionalRef<Engine::Text> _txtLuck, _txtLuckPlus;  // the plus: more than counts
    Engine::OptionalRef<Engine::SceneObject> _luckFullObj;
    Engine::OptionalRef<Engine::Image> _imgCharaRarityBg;
    Engine::Ref<Engine::Transform> _imgCharaA2D;
    Engine::OptionalRef<Engine::Text> _textTrialDesc;

public:
    RECORD(CharacterParamView, _txtName, _imageRarity, _imageRace, _imageElement, _kanaFramePart, _txtLuck,
           _txtLuckPlus, _luckFullObj, _imgCharaRarityBg, _imgCharaA2D, _textTrialDesc)

private:
    Engine::Ref<Bone2DModel> model_;
};

}  // namespace Ivra::Scenes::Common
