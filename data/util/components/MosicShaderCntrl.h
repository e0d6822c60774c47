#pragma once

#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"

namespace Ivra::Art {

// Makes an image coarser or finer: an animation moves `_value` from 0 (coarse) to 1.
class MosicShaderCntrl : public Engine::Component {
public:
    std::string _shd;                            // the shader's name
    Engine::OptionalRef<Engine::Image> _target;  // by default the own one
    bool _play = true;
    float _value = 1;
    float mosicMin = 0.1f, mosicMax = 0.6f;
    RECORD(MosicShaderCntrl, _shd, _target, _play, _value, mosicMin, mosicMax)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Engine::MaterialAsset _instanceMat;
};

}  // namespace Ivra::Art
