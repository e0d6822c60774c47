#pragma once

#include "engine/ui/Text.h"

// Shows how much of the paid currency the player has.
class CPDisplay : public Engine::Component {
public:
    Engine::Ref<Engine::Text> textCPNum;
    RECORD(CPDisplay, textCPNum)

    int32_t CPNum = -1;  // -1 until the first look

protected:
    void OnFirstFrame() override { OnFrame(); }
    void OnFrame() override;
};
