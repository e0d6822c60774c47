#pragma once

#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"

// What is left of a time, in one text or as a number beside its unit.
class TimeRemainingView : public Engine::Component {
public:
    MEMBER_ENUM(Type, Text, Icon)

    Type type = Type::Text;
    Engine::Ref<Engine::Text> txtValue;
    Engine::OptionalRef<Engine::Text> txtTimeUnit;
    Engine::Color colorPink, colorWhite;  // of the number on the last day, and before
    RECORD(TimeRemainingView, type, txtValue, txtTimeUnit, colorPink, colorWhite)

    // Leaves the view as it is when there is no end (0).
    void Set(int64_t end_ts);
};
