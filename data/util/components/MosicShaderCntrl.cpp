#include "data/util/components/MosicShaderCntrl.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Art {

void MosicShaderCntrl::OnFirstFrame() {
    if (!_target) _target = GetComponent<Engine::Image>();
    _instanceMat = _target && !_shd.empty() ? Engine::Material::FromShader(_shd) : nullptr;
    if (_instanceMat) {
        _target->SetMaterial(_instanceMat);
    } else {
        _play = false;
    }
}

void MosicShaderCntrl::OnFrame() {
    if (!_play) return SetEnabled(false);
    _instanceMat->SetFloat("_EffectValue", mosicMax + (mosicMin - mosicMax) * _value);
}

}  // namespace Ivra::Art

REGISTER_COMPONENT(Ivra::Art::MosicShaderCntrl)
