#pragma once

#include "engine/draw/MeshBuffer.h"
#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

// Squeezes the one line of the text view on the same object until it fits the width. Text that is aligned left or right
// keeps to its edge. Texts with icons (TextWithIcon) are left alone.
class TextFitWidth : public Engine::Component, public Engine::MeshModifier {
public:
    bool extend_width = false;  // also stretches a text that is too short
    RECORD(TextFitWidth, extend_width)

    // By what the text's width is multiplied.
    float CalcRatio() const;
    // How far the squeezed text has to move.
    float GetAlimentAdjustX() const;
    static float GetRectWidth(const Engine::Text* view) { return view ? view->transform->Size().x : 0; }
    static float GetTextWidth(const Engine::Text* view) { return view ? view->PreferredWidth() : 0; }
    bool IsExtendWidth() const { return extend_width; }
    void Refresh();

    void ModifyMesh(Engine::MeshBuffer& mesh) override;

protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void OnDisable() override { Refresh(); }
    void OnFieldsSet() override { Refresh(); }

private:
    Engine::Text* View() const;
    float AdjustmentFor(float ratio) const;
};

}  // namespace ZLKIT::GUI
