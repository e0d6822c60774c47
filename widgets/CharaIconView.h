#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "widgets/CharaParamPart.h"

namespace Ivra::Scenes::Common {

class CharaData;

// A card as a small tile: its face, its letter in a frame, its rarity, and what else the screen asks for by the display
// type. A panel with the card's numbers can hang below it.
//
//   auto* icon = CharaIconView::Create(cell);
//   icon->SetDisplayType(CharaIconView::DisplayType::DISPLAY_TYPE_F);
//   icon->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
//   icon->SetCardData(card);
//   icon->onClick = [](CharaIconView& tapped) { ... };
class CharaIconView : public Engine::Component, public IVKT::Scene::ISubView {
public:
    //  A       the face alone
    //  B, C    with letter and rarity; K, too, with a badge while the icon is active
    //  E       with skill and race
    //  F, Z    with skill, race and the abilities against gimmicks
    //  I       with race; L, too, with the badge of a lottery
    MEMBER_ENUM(DisplayType, DISPLAY_TYPE_A, DISPLAY_TYPE_B, DISPLAY_TYPE_C, DISPLAY_TYPE_E, DISPLAY_TYPE_F,
                DISPLAY_TYPE_I, DISPLAY_TYPE_K, DISPLAY_TYPE_L, DISPLAY_TYPE_Z, INVALID)
    using ParamType = CharaParamPart::ParamType;

    using Tapped = std::function<void(CharaIconView&)>;
    Tapped onClick, onLongClick;
    // Set while a list of icons is not to be used.
    static inline bool isClickDisabled = false;

    // Without a display type the icon has that of its template.
    static CharaIconView* Create(Engine::Transform* parent, const std::string& groupName = "",
                                 DisplayType dp = DisplayType::INVALID);
    void Setup() override;

    const std::shared_ptr<CardData>& cardData() const { return cardData_; }
    const std::shared_ptr<CharaData>& charaData() const { return charaData_; }
    // Both draw the icon. Without a card nothing is left of it but the slot, and the panel has to be asked for again.
    void SetCardData(const std::shared_ptr<CardData>& card);
    void SetCharaData(const std::shared_ptr<CharaData>& chara);
    // From the next card or Reset on.
    void SetDisplayType(DisplayType type) { displayType_ = type; }
    void Reset();
    void AllElementsOff();

    // The panel below the icon; made when a type asks for one.
    CharaParamPart* paramPart() const { return paramPart_; }
    void SetParamType(ParamType type);
    void ChangeAddParts(ParamType type);  // with a new panel

    bool active() const { return isActive; }
    void SetActive(bool active);  // or grey
    bool check() const { return imgCheck && imgCheck->IsActiveSelf(); }
    void SetCheck(bool isChecked);
    void SetMask(bool enable);  // darkens the face
    void RarityOff(bool active);
    void SetKana(bool isShown);
    void EnableStageBadge(bool enable);
    void SetLeaderAbilityActiveEffect(bool isLeaderAbilityActive);
    void PlayAnimSetChara(bool playAnim);
    void SetIconCharaRaycastTarget(bool flg);

    void SetSkillIconActive(bool active);
    void SetAbilityIconActive(bool active);
    void SetRaceIconActive(bool active);
    void UpdateKana(int32_t rarity, int32_t element, const std::string& kana);
    void SetRaceIcon(int32_t race);
    static Engine::SpriteAsset GetRaritySprite(const CardData* card);

    // A list that binds its icons anew while it scrolls: taps wait until the icon shows its card, for a second at most.
    void setLoadingCount() { isLoading = true; }
    void clearLoadingCount();

protected:
    void OnFrame() override;

    Engine::Ref<IVKT::Scene::UI::LongPressEvent> btnEvent;
    Engine::OptionalRef<Engine::Image> iconChara, iconFront;
    Engine::OptionalRef<Engine::Image> slot;  // what the face lies on
    Engine::OptionalRef<Engine::Image> imgKanaBg;
    Engine::OptionalRef<Engine::Text> txtKana;
    Engine::OptionalRef<Engine::Image> imgRace, imgSkill;
    std::vector<Engine::Ref<Engine::Image>> imgAbilities;
    Engine::OptionalRef<Engine::Image> rarityImage;
    Engine::OptionalRef<Engine::SceneObject> imgGachaBadge, imgStageBadge, objEventOpenBadge, imgCheck;
    Engine::OptionalRef<Engine::Animator> animSetChara;
    Engine::OptionalRef<Engine::Transform> objRoot;  // the panel hangs there
    Engine::OptionalRef<Engine::SceneObject> leaderAbilityActiveEffect;
    DisplayType displayType_ = DisplayType::DISPLAY_TYPE_F;

public:
    RECORD(CharaIconView, btnEvent, iconChara, iconFront, slot, imgKanaBg, txtKana, imgRace, imgSkill, imgAbilities,
           rarityImage, imgGachaBadge, imgStageBadge, objEventOpenBadge, imgCheck, animSetChara, objRoot,
           leaderAbilityActiveEffect, displayType_)

private:
    void OnClick();
    void OnLongClick();
    bool CanBeClicked() const { return !isLoading && !isClickDisabled; }
    void RefreshPicture();
    void RefreshTouch();
    void ShowRarity();
    void DropPanel();
    void Load(const std::string& file, Engine::Image* image);
    void LoadPacked(const std::string& file, Engine::Image* image);
    std::vector<std::string> AntiGimmickIcons() const;

    std::shared_ptr<CardData> cardData_;
    std::shared_ptr<CharaData> charaData_;
    Engine::Ref<CharaParamPart> paramPart_;
    bool createParamParts = false;  // the panel is the icon's own
    ParamType paramType_ = ParamType::LEVEL_AND_LUK;
    bool isActive = true;
    int32_t dispModelId = 0;  // whose face was asked for last
    int32_t loadingCount = 0;
    bool isLoading = false;
    float loadingTimeOut = 0;
};

}  // namespace Ivra::Scenes::Common
