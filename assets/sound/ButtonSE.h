#pragma once

#include "assets/sound/SoundCues.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/PointerEvent.h"

namespace IVKT::Sound::Util {

// The sheet that a button's sound comes from.
NAMED_ENUM(TargetSESoundType, NO_SOUND, COMMON, SIM, BATTLE)

// Gives the button or toggle on the same object a sound for a click, and a button one for a long press. CUENUM means
// none.
class ButtonSE : public Engine::Component, public Engine::PointerClickHandler {
public:
    TargetSESoundType targetSESound = TargetSESoundType::COMMON;
    Ivra::Sound::COMMON buttonSoundCommon = Ivra::Sound::COMMON::SE_DECISION;
    Ivra::Sound::BATTLE buttonSoundBattle = Ivra::Sound::BATTLE::CUENUM;
    Ivra::Sound::SIM buttonSoundSim = Ivra::Sound::SIM::CUENUM;
    TargetSESoundType longClickTargetSE = TargetSESoundType::NO_SOUND;
    Ivra::Sound::COMMON longClickSECommon = Ivra::Sound::COMMON::CUENUM;
    Ivra::Sound::BATTLE longClickSEBattle = Ivra::Sound::BATTLE::CUENUM;
    Ivra::Sound::SIM longClickSESim = Ivra::Sound::SIM::CUENUM;

    RECORD(ButtonSE, targetSESound, buttonSoundCommon, buttonSoundBattle, buttonSoundSim, longClickTargetSE,
           longClickSECommon, longClickSEBattle, longClickSESim)

    void SetOnClickSound(Ivra::Sound::COMMON soundId);
    void SetOnClickSound(Ivra::Sound::SIM soundId);
    void SetOnClickSound(Ivra::Sound::BATTLE soundId);
    void SetOnLongClickSound(Ivra::Sound::COMMON soundId);
    void SetOnLongClickSound(Ivra::Sound::SIM soundId);
    void SetOnLongClickSound(Ivra::Sound::BATTLE soundId);

    // Listens to the button and the long press beside it. Runs when the component is created; whoever adds those later
    // calls it again.
    void SetUp();
    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnClicked();
    void OnLongClicked();

protected:
    void OnCreate() override { SetUp(); }
};

}  // namespace IVKT::Sound::Util
