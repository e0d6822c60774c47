#pragma once

#include "engine/draw/MeshBuffer.h"
#include "engine/ui/Graphic.h"

namespace ZLKIT::GUI {

// Makes the graphic on the same object lean.
class Italic : public Engine::Component, public Engine::MeshModifier {
public:
    static constexpr float BaseAngle = 45;

    // The last turn of the slanted graphic: Type1 keeps the base line level when it leans to the right, Type2 when it
    // leans to the left; Type3 and Type4 keep upright what was upright.
    MEMBER_ENUM(Adjust, None, Type1, Type2, Type3, Type4)

    // The slant of single points.
    struct TransformItalic {
        Engine::Quaternion baseRotation, adjustRotation;
        float dstWidth = 1, widthScale = 1;

        Engine::Vector3 transform(const Engine::Vector3& position) const;
    };

    Adjust adjust = Adjust::Type1;
    bool italicRight = true;
    float targetAngle = 60;  // degrees; 90 leans not at all
    float widthScale = 1;
    RECORD(Italic, adjust, italicRight, targetAngle, widthScale)

    TransformItalic GetTransformItalic() const;
    void Refresh();

    void ModifyMesh(Engine::MeshBuffer& mesh) override;

protected:
    void OnEnable() override { Refresh(); }
    void OnDisable() override { Refresh(); }
    void OnFieldsSet() override { Refresh(); }
};

}  // namespace ZLKIT::GUI
