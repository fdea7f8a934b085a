#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/data/ReadData.h"
#include "engine/drive/Commands.h"
#include "platform/core/Results.h"
#include "platform/core/VuderazPlatform.h"

namespace Vuderaz::Platform {

class VuderazPlatformBuilder;

// What stands behind an operation's name.
using Words = Engine::Words;

// Lets developers try out what the platform's services do, long before the game does:
//
//     > service deep-link create invite {"friendCode":"AB12"}
//     {"short_id":"1f0c...","short_link":"https://links.loopride.example/1f0c...",...}
//     > service
//     {"deep-link":["create ACTION PAYLOAD", ...], ...}
class ServiceCommands {
public:
    using Outcome = Engine::Task<Result<Engine::Json>>;
    struct Operation {
        // Its name, and what it is given: "create ACTION PAYLOAD".
        std::string usage;
        // What follows the name.
        std::function<Outcome(const Words&)> run;
    };

    // Takes those of all services that the platform has.
    explicit ServiceCommands(VuderazPlatform& platform);

    void Add(const std::string& service, std::vector<Operation> operations);
    // Those of whichever platform stands when a command comes. Rooms above the platform add their own.
    using More = void (*)(ServiceCommands& commands, VuderazPlatform& platform);
    enum class Servers { Expected, None };
    static void AddTo(Engine::Commands& commands, std::function<VuderazPlatform&()> platform,
                      More more = nullptr, Servers servers = Servers::Expected);

private:
    Engine::Json List() const;
    Outcome Begin(const Words& words) const;
    // For whoever has asked a service for something else.
    std::string WhatItDoes(const std::string& service) const;
    static Engine::Task<Engine::Json> Run(VuderazPlatform& platform, More more, Servers servers, Words words);

    std::map<std::string, std::vector<Operation>> services;
};

// Asks for what the game itself doesn't use yet.
void AddServicesToTry(VuderazPlatformBuilder& builder);

// What an operation brings, for whoever tries it.
template <class T>
ServiceCommands::Outcome Told(Engine::Task<Result<T>> task) {
    const Result<T> result = co_await task;
    if (!result) co_return result.error();
    if constexpr (std::is_void_v<T>) {
        co_return Engine::Json{{"ok", true}};
    } else {
        co_return Engine::DataWriter(Engine::DataWriter::Enums::AsNames).Write(*result);
    }
}
template <class T>
ServiceCommands::Outcome Told(Result<T> result) {
    return Told([](Result<T> known) -> Engine::Task<Result<T>> { co_return known; }(std::move(result)));
}
inline ServiceCommands::Outcome Told(Engine::Json json) {
    return Told(Result<Engine::Json>(std::move(json)));
}
inline ServiceCommands::Outcome Done() { return Told(Engine::Result<>()); }
// For an operation that finds nothing to do: its trier must not take that for a success.
inline ServiceCommands::Outcome DoneIf(bool isDone, const std::string& whyNot) {
    return isDone ? Done() : Told(Engine::Result<>(Engine::MakeError(whyNot)));
}

}  // namespace Vuderaz::Platform
