#pragma once

#include "engine/object/Component.h"

namespace ZLKIT::Text {

// Creates the text table in the first scene, then destroys its own scene object.
class Initializer : public Engine::Component {
public:
    std::string initialText;             // path of a text document to begin with; may be empty
    std::vector<std::string> customTag;  // names of further tags
    RECORD(Initializer, initialText, customTag)

protected:
    void OnFirstFrame() override;
};

}  // namespace ZLKIT::Text
