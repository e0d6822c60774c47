#pragma once

#include "engine/effects/ParticleSystem.h"
#include "engine/effects/Trail.h"

// Put renderers into the named sorting layers. Templates keep a layer as its number, and each class counts its own.

class MeshOderInLayerCntrl : public Engine::Component {
public:
    MEMBER_ENUM(OderInLayerName, Sky, SkyEff, MapBack, MapDefault, MapFore, BgObj, BgEff, Default, FgEff, FgCutIn, FgUI,
                FgUIF, Menu, DefaultFore)

    Engine::OptionalRef<Engine::Renderer> h_render;  // the one on the object, unless told otherwise
    OderInLayerName _oiln = OderInLayerName::Default;
    int32_t _SortLayerValue = 0;  // the order within the layer
    RECORD(MeshOderInLayerCntrl, h_render, _oiln, _SortLayerValue)

    // Counts until the first frame, in which the renderer gets its layer.
    void SetLayer(int32_t layer) { _oiln = static_cast<OderInLayerName>(layer); }
    void _AddLayerPropeties();

protected:
    void OnFirstFrame() override { _AddLayerPropeties(); }
};

class TrailOderInLayerCntrl : public Engine::Component {
public:
    MEMBER_ENUM(OderInLayerName, Sky, SkyEff, MapBack, MapDefault, MapFore, BgObj, BgEff, Default, FgEff, FgCutIn, FgUI,
                FgUIF)

    Engine::OptionalRef<Engine::Trail> h_render;
    OderInLayerName _oiln = OderInLayerName::Default;
    int32_t _SortLayerValue = 0;
    RECORD(TrailOderInLayerCntrl, h_render, _oiln, _SortLayerValue)

    void SetLayer(int32_t layer) { _oiln = static_cast<OderInLayerName>(layer); }
    void _AddLayerPropeties();

protected:
    void OnFirstFrame() override { _AddLayerPropeties(); }
};

// Two lists of particle systems, one for the front and one for the back, which may change layers at any time.
class ParSys_SortingLayerCntrl : public Engine::Component {
public:
    MEMBER_ENUM(OderInLayerNameFront, Sky, SkyEff, BgObj, BgEff, Default, FgEff, FgCutIn, FgUI, FgUIF)
    MEMBER_ENUM(OderInLayerNameBack, Sky, SkyEff, BgObj, BgEff, Default, FgEff, FgCutIn, FgUI, FgUIF)

    std::vector<Engine::OptionalRef<Engine::ParticleSystem>> _ParSysRendFront;
    OderInLayerNameFront _oilnF = OderInLayerNameFront::Default;
    std::vector<Engine::OptionalRef<Engine::ParticleSystem>> _ParSysRendBack;
    OderInLayerNameBack _oilnB = OderInLayerNameBack::Default;
    RECORD(ParSys_SortingLayerCntrl, _ParSysRendFront, _oilnF, _ParSysRendBack, _oilnB)

protected:
    void OnFrame() override;
};
