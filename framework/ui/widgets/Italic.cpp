#include "framework/ui/widgets/Italic.h"

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

using Engine::Quaternion;
using Engine::Vector3;

Vector3 Italic::TransformItalic::transform(const Vector3& position) const {
    Vector3 turned = baseRotation * Vector3(position.x * widthScale, position.y, position.z);
    turned.x *= dstWidth;
    return adjustRotation * turned;
}

Italic::TransformItalic Italic::GetTransformItalic() const {
    const float half = targetAngle / 2;
    const auto turn = [](float degrees) { return Quaternion::FromDegrees({0, 0, degrees}); };
    const float last = adjust == Adjust::None    ? 0
                       : adjust == Adjust::Type2 ? -half
                       : adjust == Adjust::Type3 ? 90 - half
                       : adjust == Adjust::Type4 ? half - 90
                                                 : half;
    return {turn(italicRight ? -BaseAngle : BaseAngle), turn(last), std::tan((90 - half) * Engine::kDegreesToRadians),
            widthScale};
}

void Italic::Refresh() {
    if (auto* graphic = GetComponent<Engine::Graphic>()) graphic->MarkMesh();
}

void Italic::ModifyMesh(Engine::MeshBuffer& mesh) {
    if (!IsActive() || mesh.VertexCount() == 0) return;
    const TransformItalic slant = GetTransformItalic();
    for (Engine::Vertex& vertex : mesh.Vertices()) vertex.position = slant.transform(vertex.position);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::Italic)
