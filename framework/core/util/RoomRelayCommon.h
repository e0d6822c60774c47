#pragma once

#include "framework/core/state/Singleton.h"
#include "framework/core/state/Verbose.h"
#include "framework/core/util/XmlUtil.h"

// The framework's classes under the names by which the room relay's adapter knows them.
namespace RoomRelay::Common {

using XmlUtil = ZLKIT::Common::XmlUtil;

template <class T>
using Singleton = ZLKIT::Common::Singleton<T>;

// The relay has neither battles nor cards to write of.
template <class T>
class Verbose : public ZLKIT::Common::Verbose<T> {
    using ZLKIT::Common::Verbose<T>::BattleLogFormat;
    using ZLKIT::Common::Verbose<T>::CardDataFormat;
};

}  // namespace RoomRelay::Common
