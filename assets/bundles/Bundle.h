#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/archive/Archive.h"

namespace ZLKIT::Ab {

// An opened bundle of assets. As long as it is held, the engine's resources find the files in it, under the same paths
// as if they had been delivered with the client.
class Bundle {
public:
    enum class Kind { Picture, Template, Text };

    // Nothing when the bytes are no whole bundle.
    static std::shared_ptr<const Bundle> Open(std::string bytes);
    ~Bundle();

    // The path of the asset by its own name, with or without an ending; empty when there is none of this kind.
    std::string Find(Kind kind, const std::string& name) const;
    // The paths of all assets of a kind, in the bundle's order.
    std::vector<std::string> All(Kind kind) const;

private:
    explicit Bundle(std::shared_ptr<const Archive> archive);

    std::shared_ptr<const Archive> archive_;
};

}  // namespace ZLKIT::Ab
