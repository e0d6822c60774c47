#pragma once

#include <cstdint>

namespace ZLKIT::Common::Git {

// The source revision that the client was built from. Development tools leave it in Temp/gitinfo.txt, beside the
// content; a delivered client has no such file.
class ClientRevision {
public:
    // -1 when it isn't known.
    static int32_t No();

private:
    static inline int32_t no = -1;
};

}  // namespace ZLKIT::Common::Git
