#pragma once

#include <cstdint>
#include <random>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Battle {

// Changes records to what no honest client sends: a few fields of each hold anything that their types can.
class Nonsense {
public:
    explicit Nonsense(uint32_t seed) : dice_(seed) {}

    template <class Record>
    Record Spoil(Record record) {
        Spoil(&record, Engine::TypeOf<Record>());
        return record;
    }
    int32_t Number();
    bool OneIn(uint32_t count) { return dice_() % count == 0; }

private:
    void Spoil(void* value, const Engine::TypeInfo& type);

    std::mt19937 dice_;
};

}  // namespace Ivra::Scenes::Battle
