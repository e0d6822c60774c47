/*
 * Defines the shared service tables, which start with their headers' default functions.
 */
#include "data/context/PlatformServices.h"
#include "data/context/ScreenServices.h"

namespace Ivra::Util {

PlatformServices PlatformServices::current;
ScreenServices ScreenServices::current;

}  // namespace Ivra::Util
