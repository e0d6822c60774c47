#pragma once

namespace ZLKIT::Ab {

// Lets the engine's resources find by their paths what lies in downloaded bundles, also in those that nobody has
// opened. So the client needs to carry along only what it shows before the first download.
class StoredFiles {
public:
    // From now on.
    static void Offer();
};

}  // namespace ZLKIT::Ab
