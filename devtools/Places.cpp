#include "devtools/Places.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "framework/net/json/Data.h"

Places Places::Read() {
    using ZLKIT::Common::Json::Data;
    const auto text = Engine::Files::ReadWhole(Engine::Files::DataFolder() / "developer.json");
    try {
        return text ? Data::ToObject<Places>(*text).value_or(Places()) : Places();
    } catch (const std::exception& error) {
        Engine::Log::Fault(std::string("developer.json: ") + error.what());
        return {};
    }
}
