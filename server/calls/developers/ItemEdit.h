#pragma once

// Calls that change what a player owns just because he asks. The server doesn't know them, unless it was started for
// developers; the released one hasn't got them at all.
namespace Developers {

// From now on this process answers them.
void AddCalls();

}  // namespace Developers
