/*
 * Plays a sound effect for a click or a long press. Each of the two has a chosen sheet and one cue
 * per sheet; the setters store a cue and switch to its sheet, and PlayOneOf plays the cue of that
 * sheet alone. Clicks come from the button's event or, on a toggle, from the pointer handler. Long
 * presses come from the LongPressEvent on the same object.
 */
#include "assets/sound/ButtonSE.h"

#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/LongPressEvent.h"

REGISTER_COMPONENT(IVKT::Sound::Util::ButtonSE)

namespace IVKT::Sound::Util {

namespace Cues = Ivra::Sound;

namespace {

// A template, because each cue type has a CUENUM of its own to compare with.
template <class Cue>
void PlayCue(Cue cue) {
    if (cue != Cue::CUENUM) Ivra::SePlayer::Play(cue);
}

void PlayOneOf(TargetSESoundType sheet, Cues::COMMON common, Cues::SIM sim, Cues::BATTLE battle) {
    switch (sheet) {
        case TargetSESoundType::COMMON:
            return PlayCue(common);
        case TargetSESoundType::SIM:
            return PlayCue(sim);
        case TargetSESoundType::BATTLE:
            return PlayCue(battle);
        case TargetSESoundType::NO_SOUND:
            return;
    }
}

}  // namespace

// The cues of the other sheets keep their values but are no longer heard, since the sheet decides.
// CUENUM makes the click silent.
void ButtonSE::SetOnClickSound(Cues::COMMON soundId) {
    targetSESound = TargetSESoundType::COMMON;
    buttonSoundCommon = soundId;
}
void ButtonSE::SetOnClickSound(Cues::SIM soundId) {
    targetSESound = TargetSESoundType::SIM;
    buttonSoundSim = soundId;
}
void ButtonSE::SetOnClickSound(Cues::BATTLE soundId) {
    targetSESound = TargetSESoundType::BATTLE;
    buttonSoundBattle = soundId;
}

// Long presses are silent by default, as their sheet starts as NO_SOUND; setting a cue here also
// switches the sheet.
void ButtonSE::SetOnLongClickSound(Cues::COMMON soundId) {
    longClickTargetSE = TargetSESoundType::COMMON;
    longClickSECommon = soundId;
}
void ButtonSE::SetOnLongClickSound(Cues::SIM soundId) {
    longClickTargetSE = TargetSESoundType::SIM;
    longClickSESim = soundId;
}
void ButtonSE::SetOnLongClickSound(Cues::BATTLE soundId) {
    longClickTargetSE = TargetSESoundType::BATTLE;
    longClickSEBattle = soundId;
}

void ButtonSE::SetUp() {
    // Both parts are optional. A toggle without a button gets no listener here and relies on
    // OnPointerClick.
    if (auto* button = GetComponent<Engine::Button>()) button->onClick.AddListener(this, [this] { OnClicked(); });
    if (auto* press = GetComponent<IVKT::Scene::UI::LongPressEvent>()) {
        press->onLongPress.AddListener(this, [this] { OnLongClicked(); });
    }
}

// A toggle also changes by itself, when another one of its group is chosen; only a finger is heard.
void ButtonSE::OnPointerClick(Engine::PointerEvent&) {
    const auto* toggle = GetComponent<Engine::Toggle>();
    // Without a toggle nothing happens, since a button is heard through onClick already. A toggle
    // that can't be used stays silent.
    if (toggle && toggle->IsInteractable()) OnClicked();
}

void ButtonSE::OnClicked() { PlayOneOf(targetSESound, buttonSoundCommon, buttonSoundSim, buttonSoundBattle); }
void ButtonSE::OnLongClicked() { PlayOneOf(longClickTargetSE, longClickSECommon, longClickSESim, longClickSEBattle); }

}  // namespace IVKT::Sound::Util
