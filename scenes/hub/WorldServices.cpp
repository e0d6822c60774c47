#include "scenes/hub/WorldServices.h"

#include "scenes/hub/WorldMap.h"

namespace Ivra::Scenes::Connection {

WorldServices WorldServices::current;

WorldMap& WorldMap::Current() {
    static WorldMap none;
    return current_ ? *current_ : none;
}

}  // namespace Ivra::Scenes::Connection
