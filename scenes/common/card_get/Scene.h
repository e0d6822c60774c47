#pragma once

#include <memory>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "engine/ui/Image.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/CharaIconView.h"
#include "widgets/KanaFramePart.h"

namespace Ivra::Scenes::Common {
class Bone2DModel;
}

// The scene "Common.CardGet": the player gets a card. A capsule falls and opens, the character introduces itself, and a
// card that he had already becomes luckier. Whoever gives several cards opens the next one from the callback.
namespace Ivra::Scenes::Common::CardGet {

struct Gift {
    std::shared_ptr<CardData> card;  // as the player has it now
    bool isNewBadge = false;         // the first of its kind
    int32_t before_luk_num = 0, after_luk_num = 0;
    std::function<void()> callback;   // the scene has gone
    int32_t before_card_base_id = 0;  // the form that it was given in, if it has evolved by that
};

struct Argument : Engine::Boxed, Gift {
    explicit Argument(Gift gift) : Gift(std::move(gift)) {}
};

class Model : public Dialog::Model {
public:
    Gift gift;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickSkip, onEvolveAttentionAction;

    Engine::Ref<Engine::Button> closeBtn;  // the whole screen
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnSkip;
    Engine::Ref<Engine::Animator> animeCardGet, animeCardInfoDialog, animeCardIntroduction;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiverAnimeCardGet, eventReceiverCardInfoDialog;
    Engine::Ref<Engine::Transform> charaPos;                              // the character stands there,
    Engine::Ref<Engine::Image> imgCharaStage;                             // on this,
    Engine::Ref<Engine::Image> imgCardEvolve;                             // and beside it what it can become
    Engine::Ref<Engine::Text> txtCardDropWordLeft, txtCardDropWordRight;  // its letter, on both halves of the capsule
    std::vector<Engine::Ref<Engine::Image>> imgCapsule;                   // the halves
    std::vector<Engine::Color> capsuleColors;                             // by rarity, as those of CapsuleView
    Engine::Ref<Engine::Text> txtCardName, txtCardDetail, txtCardIntroduction;
    Engine::Ref<KanaFramePart> kanaFrame;
    Engine::Ref<Engine::SceneObject> objNewBadge;
    std::vector<Engine::Ref<Engine::Image>> animeReality;  // stars, one for each rarity
    Engine::Ref<Engine::Image> imgLukUpCradIcon;
    Engine::Ref<Engine::Text> txtLuckUpNumBefore, txtLuckUpNumAfter, txtLbUpNum;
    Engine::Ref<Engine::SceneObject> objLuckUpYajirushi;
    // A card that has evolved on the way here.
    Engine::Ref<Engine::SceneObject> objEvolveAttension;
    Engine::Ref<Engine::Transform> posBeforeIcon, posAfterIcon;
    Engine::Ref<Engine::Text> txtBeforeName, txtAfterName, txtEvolveLevel;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnEvolveAttension;
    DERIVED_RECORD(View, Dialog::View, closeBtn, btnSkip, animeCardGet, animeCardInfoDialog, animeCardIntroduction,
                   eventReceiverAnimeCardGet, eventReceiverCardInfoDialog, charaPos, imgCharaStage, imgCardEvolve,
                   txtCardDropWordLeft, txtCardDropWordRight, imgCapsule, capsuleColors, txtCardName, txtCardDetail,
                   txtCardIntroduction, kanaFrame, objNewBadge, animeReality, imgLukUpCradIcon, txtLuckUpNumBefore,
                   txtLuckUpNumAfter, txtLbUpNum, objLuckUpYajirushi, objEvolveAttension, posBeforeIcon, posAfterIcon,
                   txtBeforeName, txtAfterName, txtEvolveLevel, btnEvolveAttension)

    static View* Create();
    // `shown` is the form of the card that the player sees; `ready` comes once its pictures are there.
    void SetupCardData(const Gift& gift, const CardData& shown, std::function<void()> ready);
    void SetEnableBone2DModel(bool enable) { charaPos->gameObject->SetActive(enable); }
    void StartAnimeReality(const CardData& shown);
    void StartLipSync();
    void Hurry();
    void CreateAttentionDialog(const CardData& before, const std::shared_ptr<CardData>& after);

private:
    void SetLuck(const Gift& gift, const CardData& shown);
    void ViewEvolveCard(const CardData& shown);

    Engine::Ref<Bone2DModel> bone2dModel;
};

class Control : public Dialog::Control {
public:
    STATES(State, Wait, Ready, Introduction, Luckup, LuckMax, LuckFull, Evolve)

    void OnStart() override;
    void StartControl() override;
    void OnClickClose() override;
    void OnEnd() override;
    void OnOverrideDestroy() override;
    void OnClickSkip();

protected:
    void OnCreate() override;

private:
    const Gift& GiftOf() const { return Own<Model>().gift; }
    // The player's card of this family, which may be a better form than the one he has got just now.
    std::shared_ptr<CardData> Owned() const;
    std::shared_ptr<CardData> Shown() const;

    void OnCardGetEvent(int32_t id);
    void OnInfoDialogEvent(int32_t id);
    Engine::Routine StartVoice();
    State AfterIntroduction() const;
    State AfterLuckup() const;
    void Celebrate(const char* scene);
    bool HasEvolved() const;

    void Ready_Init();
    void Introduction_Init();
    void Luckup_Init();
    void LuckMax_Init() { Celebrate("Result.Reward.CharaFullLuck"); }
    void LuckFull_Init() { Celebrate("Common.Full.Luck"); }
    void Evolve_Init();

    Engine::RoutineHandle playVoice;
    std::shared_ptr<Util::SoundResource> voiceResource;
};

class Scene : public Dialog::Scene {
public:
    void CloseScene() override;  // as its skip button
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardGet
