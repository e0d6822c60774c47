/*
 * Sets sorting layers by name, using an enum value's name as the layer's name. One template serves
 * both single-renderer components and runs in their first frame, so a later SetLayer shows only
 * after another call of _AddLayerPropeties. The particle lists are written anew in each frame.
 */
#include "framework/ui/effects/SortingControls.h"

#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"

namespace {

template <class Control>
void Apply(Control& control) {
    if (!control.h_render)
        control.h_render = control.template GetComponent<typename decltype(control.h_render)::LinkTarget>();
    if (!control.h_render) return;
    const char* layer = Engine::EnumName(control._oiln);
    // A number without a name is possible because SetLayer casts without a check, for instance
    // from -1. The renderer then keeps both its old layer and its old order.
    if (!layer) {
        Engine::Log::Error("No sorting layer has the number " + std::to_string(static_cast<int>(control._oiln)),
                           control.gameObject);
        return;
    }
    control.h_render->sortingLayer = layer;
    control.h_render->sortingOrder = control._SortLayerValue;
}

template <class Layer>
void PutInto(Layer layer, const auto& systems) {
    const char* name = Engine::EnumName(layer);
    for (Engine::ParticleSystem* system : systems) {
        if (system && name) system->sortingLayer = name;
    }
}

}  // namespace

void MeshOderInLayerCntrl::_AddLayerPropeties() { Apply(*this); }

void TrailOderInLayerCntrl::_AddLayerPropeties() { Apply(*this); }

void ParSys_SortingLayerCntrl::OnFrame() {
    PutInto(_oilnF, _ParSysRendFront);
    PutInto(_oilnB, _ParSysRendBack);
}

REGISTER_COMPONENT(MeshOderInLayerCntrl)
REGISTER_COMPONENT(TrailOderInLayerCntrl)
REGISTER_COMPONENT(ParSys_SortingLayerCntrl)
