#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Toggle.h"
#include "framework/ui/text/TextHyphenation.h"
#include "scenes/common/dialog/View.h"
#include "widgets/KanaFramePart.h"

namespace IVKT::Sound {
class SoundResource;
}
namespace Ivra::Scenes::Battle {
class CharaAuraView;
}
namespace Ivra::Scenes::Common {
class Bone2DModel;
class CardData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Common::Charadetail::Info {

// The character large, with his name, his story and what he says. Two tabs show him before and after his evolution.
class View : public Dialog::View {
public:
    using CardPtr = std::shared_ptr<CardData>;

    std::function<void()> onClickCharaIllust, onClickMetamorphose;
    std::function<void(bool isOn)> onValueChangedBeforeTab, onValueChangedAfterTab;

    Engine::Ref<Engine::Text> txtCharaName, txtCharaYomi, txtCharaDesc, txtFukidashi, cvText, skinText;
    Engine::OptionalRef<ZLKIT::GUI::TextHyphenation> textHyphenation;  // breaks the lines of his story
    Engine::Ref<Engine::SceneObject> objFukidashi, cvObj;
    std::vector<Engine::Ref<Engine::Image>> imgRarities;
    Engine::Ref<KanaFramePart> kanaFrame;
    Engine::Ref<Engine::Image> imgCharaBase;
    Engine::Ref<Engine::SceneObject> TabObj, objOnDark;  // the latter lies over a form that isn't reached yet
    Engine::Ref<Engine::Toggle> beforeTab, afterTab;
    Engine::Ref<Engine::SceneObject> beforeCheck, afterCheck;  // whose picture the card shows everywhere
    Engine::Ref<Engine::Transform> charaIllust, charaAuraPos;
    Engine::Ref<Engine::Button> btnCharaIllust;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnMetamorphose;
    Engine::Ref<Engine::Text> metamorphoseLabel;  // which form the button leads to
    Engine::Ref<Engine::SceneObject> leftArrow, rightArrow;
    DERIVED_RECORD(View, Dialog::View, txtCharaName, txtCharaYomi, txtCharaDesc, txtFukidashi, cvText, skinText,
                   textHyphenation, objFukidashi, cvObj, imgRarities, kanaFrame, imgCharaBase, TabObj, objOnDark,
                   beforeTab, afterTab, beforeCheck, afterCheck, charaIllust, charaAuraPos, btnCharaIllust,
                   btnMetamorphose, metamorphoseLabel, leftArrow, rightArrow)

    static View* Create();
    using Dialog::View::Setup;
    virtual void Setup();

    // Calls back when the character is there, or can't be shown.
    void SetCardData(CardPtr card, std::function<void(CardPtr card)> completed);
    void SetEnableMetamorphoseButton(bool isShown) { btnMetamorphose->gameObject->SetActive(isShown); }
    void SetMetamorphoseLabel(bool isMetamorphose);
    // Which tabs can be used; without any, there are none, and nothing is said of them.
    void SetInteractableTab(bool before, bool after);
    void SetEnableTab(bool isEnabled);
    void SelectTab(bool isAfter);
    void SetCheck(bool isAfter);

    // An empty text takes the bubble away.
    void SetFukidashi(const std::string& text);
    void PlayVoice(const std::string& cueSheet, int32_t cue);
    void StopVoice();
    void ClearVoiceResources() { voiceResourceCache.clear(); }

protected:
    void OnAnimetionEvent(int32_t param) override;

private:
    void SetCardBasicData(const CardData& card);
    Engine::Routine Load(CardPtr card, std::function<void(CardPtr card)> completed);

    bool eventEntryDialogComplete = false;
    Engine::RoutineHandle loading_;
    int32_t shownCount_ = 0;  // how many were asked for
    Engine::Ref<Bone2DModel> character_;
    Battle::CharaAuraView* charaAura = nullptr;
    std::map<std::string, std::shared_ptr<IVKT::Sound::SoundResource>> voiceResourceCache;  // by cue sheet
};

}  // namespace Ivra::Scenes::Common::Charadetail::Info
