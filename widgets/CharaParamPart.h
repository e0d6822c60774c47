#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/TextWithIcon.h"
#include "widgets/CardNumDisp.h"

namespace Ivra::Scenes::Common {

class CardData;

// The strip below a card's icon. Its type says what it tells of the card: level and luck, one value, or whether the
// player has the card. What has reached its highest value is green, or a golden marker where no card can get further.
class CharaParamPart : public Engine::Component, public IVKT::Scene::ISubView {
public:
    MEMBER_ENUM(ParamType, ALL_OFF, LEVEL_AND_LUK, ONLY_HP, ONLY_ATK, ONLY_NO, ONLY_LEVEL, ONLY_LUK, ONLY_LB, EVOLVE,
                LEVEL_UP, RELEASE_TIP, HAVE_CHARA, NO_HAVE_CHARA, NO_EVOLVED, NO_RELEASED, BONUS_UP)

    static CharaParamPart* Create(Engine::Transform* parent, const std::string& groupName = "");
    void Setup() override;

    const std::shared_ptr<CardData>& cardData() const { return cardData_; }
    void SetCardData(const std::shared_ptr<CardData>& card);
    // These show from the next card on.
    void SetType(ParamType type) { type_ = type; }
    void EvolveSetLuk(int32_t needLuck, int32_t haveLuck);
    // Without it, ONLY_LEVEL warns of the level instead of praising it.
    void SetCheckLvMax(bool isOn) { checkLvMax = isOn; }

    bool active() const { return isActive; }
    void SetActive(bool active);  // or dim
    void SetBonus(const std::string& bonusText);
    void LevelUpByBattleResult(int32_t level, int32_t levelUp);
    void AllObjectOff();
    void Reset();

protected:
    using Number = CardNumDisp::CardNumDisp;
    using IconText = ZLKIT::GUI::TextWithIcon;

    // Everything but the four groups may be missing.
    Engine::Ref<Engine::Transform> objPosLv, objPosLuk, objPosImgTxt, objPosTxt;
    Engine::OptionalRef<IconText> txtLv, txtLuk;
    Engine::OptionalRef<Number> numDispLv, numDispLuk, numDispTxt;
    Engine::OptionalRef<Engine::Image> imgIconLV, imgIconLVFullMax, imgIconLuk;  // the golden markers
    Engine::OptionalRef<Engine::Text> txtLvUp;
    Engine::OptionalRef<Engine::Image> imgLuk, imgIcon;
    Engine::OptionalRef<Engine::Text> txtImgText;
    Engine::OptionalRef<IconText> txtEvolveText;
    Engine::OptionalRef<Engine::Text> txtText, txtPossText;
    Engine::OptionalRef<Engine::Image> imgInfoBase;
    Engine::OptionalRef<Engine::SceneObject> imgNoPoss;  // lies over the icon of a card that can't be used
    Engine::Vector2 pos_left, pos_center, pos_right;     // of a group

public:
    RECORD(CharaParamPart, objPosLv, objPosLuk, objPosImgTxt, objPosTxt, txtLv, txtLuk, numDispLv, numDispLuk,
           numDispTxt, imgIconLV, imgIconLVFullMax, imgIconLuk, txtLvUp, imgLuk, imgIcon, txtImgText, txtEvolveText,
           txtText, txtPossText, imgInfoBase, imgNoPoss, pos_left, pos_center, pos_right)

private:
    void Place(Engine::Transform& group, Engine::Vector2 position);
    void ShowLevel(int32_t level);
    void ShowLuck();
    void ShowValue(const std::string& icon, int32_t value);
    void ShowEvolveLuck();
    void ShowNote(const char* key, bool isPossessed);
    void Tint();

    std::shared_ptr<CardData> cardData_;
    ParamType type_ = ParamType::ALL_OFF;
    bool isActive = true;
    int32_t needLuk = 1, haveLuck = -1;  // for EVOLVE
    bool checkLvMax = true;
};

}  // namespace Ivra::Scenes::Common
