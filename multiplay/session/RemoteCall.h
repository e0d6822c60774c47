#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/object/ClassRegistry.h"
#include "engine/reflect/Names.h"
#include "engine/reflect/Record.h"
#include "multiplay/relay/Define.h"
#include "multiplay/session/MultiplayPacker.h"

// Members of a room call each other's objects by the names of class and method. The receiving class names the methods
// that others may call:
//
//   class Control : public IVKT::Reflector::Receiver {
//       REMOTE_METHODS(Ivra::Scenes::Battle::Control, RpcContinue, RpcSyncTurn)
//       void RpcContinue(bool isHostContinue);
//       void RpcSyncTurn(const StartTurnReplicationInfo& info);   // travels packed
//   };
//
// A call whose arguments don't fit the method, or whose record doesn't unpack, never reaches it.
namespace IVKT::Reflector {

// One call as it travels: a type name and a text for each argument.
struct Container {
    std::string className;
    std::string method;
    std::vector<std::string> type;
    std::vector<std::string> data;
    RECORD(Container, className, method, type, data)

    template <class T>
    void Add(const T& argument);
    // The argument at a position; nothing when it is missing, of another type, or its text is none of that type.
    template <class T>
    std::optional<T> Get(size_t position) const;

private:
    static std::string ToString(const void* value, const Engine::TypeInfo& type);
    static bool FromString(const std::string& text, void* value, const Engine::TypeInfo& type);
    static std::string TypeName(const Engine::TypeInfo& type);
};

struct JsonSerializer {
    template <class... Arguments>
    static std::string Serialize(const std::string& className, const std::string& method,
                                 const Arguments&... arguments) {
        Container call{className, method};
        (call.Add(arguments), ...);
        return ToText(call);
    }
    // Nothing when the text is no call.
    static std::optional<Container> Deserialize(std::string_view text);

private:
    static std::string ToText(const Container& call);
};

// Anything with methods that others in the room may call.
class Receiver {
public:
    using Method = bool (*)(Receiver& receiver, const Container& call);  // false when the arguments don't fit
    struct RemoteClass {
        std::string name;  // in full, with dots
        std::map<std::string, Method, std::less<>> methods;
    };

    virtual ~Receiver() = default;
    virtual const RemoteClass& GetRemoteClass() const = 0;
};

// Brings the calls that arrive to the objects that are registered, one for each class.
class GameDataReciever {
public:
    void AddEvent(Receiver& receiver);
    void RemoveEvent(const Receiver& receiver);  // whoever is registered for its class
    void AllClear() { receivers_.clear(); }
    void OnRecieveGameData(const RoomRelay::WebSocket::Define::GameDataRes& received);

private:
    std::map<std::string, Receiver*, std::less<>> receivers_;
};

template <class T>
void Container::Add(const T& argument) {
    if constexpr (Engine::HasFields<T>) {
        Add(Ivra::MultiplayPacker::Pack(argument));
    } else {
        type.push_back(TypeName(Engine::TypeOf<T>()));
        data.push_back(ToString(&argument, Engine::TypeOf<T>()));
    }
}

template <class T>
std::optional<T> Container::Get(size_t position) const {
    if constexpr (Engine::HasFields<T>) {
        const auto bytes = Get<Ivra::MultiplayPacker::Bytes>(position);
        return bytes ? Ivra::MultiplayPacker::Unpack<T>(*bytes) : std::nullopt;
    } else {
        T value{};
        if (position >= data.size() || position >= type.size() || type[position] != TypeName(Engine::TypeOf<T>()) ||
            !FromString(data[position], &value, Engine::TypeOf<T>()))
            return std::nullopt;
        return value;
    }
}

template <class Owner, class... Parameters, size_t... positions>
bool CallMethod(Owner& owner, void (Owner::*method)(Parameters...), const Container& call,
                std::index_sequence<positions...>) {
    if (call.data.size() != sizeof...(Parameters)) return false;
    std::tuple<std::optional<std::remove_cvref_t<Parameters>>...> arguments{
        call.Get<std::remove_cvref_t<Parameters>>(positions)...};
    if (!(std::get<positions>(arguments) && ...)) return false;
    (owner.*method)(*std::move(std::get<positions>(arguments))...);
    return true;
}

template <class Owner, class... Parameters>
bool CallMethod(Owner& owner, void (Owner::*method)(Parameters...), const Container& call) {
    return CallMethod(owner, method, call, std::index_sequence_for<Parameters...>());
}

}  // namespace IVKT::Reflector

#define REMOTE_METHOD(method)                                                                                 \
    {#method, [](::IVKT::Reflector::Receiver& receiver, const ::IVKT::Reflector::Container& call) {           \
         return ::IVKT::Reflector::CallMethod(static_cast<RemoteSelf&>(receiver), &RemoteSelf::method, call); \
     }},

// Stands in a class that derives from Receiver: its full name, and the methods that others may call, private ones
// included.
#define REMOTE_METHODS(Self, ...)                                                   \
public:                                                                             \
    const RemoteClass& GetRemoteClass() const override {                            \
        using RemoteSelf = Self;                                                    \
        static const RemoteClass info{::Engine::ClassRegistry::DottedName(#Self),   \
                                      {APPLY_TO_EACH(REMOTE_METHOD, __VA_ARGS__)}}; \
        return info;                                                                \
    }                                                                               \
                                                                                    \
private:
