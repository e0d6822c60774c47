#include "app/TimeZonePlace.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/base/Parse.h"

namespace {

const std::filesystem::path kZones = "/usr/share/zoneinfo";

std::string ZoneName() {
    const char* const chosen = std::getenv("TZ");
    std::error_code none;
    const auto file = std::filesystem::canonical(chosen ? kZones / chosen : "/etc/localtime", none);
    return file.lexically_relative(kZones).string();
}

// "+3539" or "+353916": degrees, minutes and perhaps seconds.
float Degrees(const std::string& text, size_t degreeDigits) {
    const auto part = [&text](size_t start, size_t count) {
        return start < text.size() ? std::atof(text.substr(start, count).c_str()) : 0;
    };
    const double size = part(1, degreeDigits) + part(1 + degreeDigits, 2) / 60 + part(3 + degreeDigits, 2) / 3600;
    return static_cast<float>(text.front() == '-' ? -size : size);
}

}  // namespace

Ivra::Util::LocationReading TimeZonePlace() {
    const std::string name = ZoneName();
    std::ifstream table(kZones / "zone1970.tab");
    for (std::string line; std::getline(table, line);) {
        const auto columns = Engine::Split(line, '\t');
        if (columns.size() < 3 || columns[2] != name) continue;
        const std::string place(columns[1]);
        const size_t middle = place.find_first_of("+-", 1);
        return {.latitude = Degrees(place.substr(0, middle), 2), .longitude = Degrees(place.substr(middle), 3)};
    }
    return {.latitude = 51.478f, .longitude = -0.0015f};
}
