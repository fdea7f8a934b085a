#pragma once

#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/data/Json.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

// Another player on the same machine: the game as it is shipped, in a process of its own. Its time passes
// only while it is played.
class OtherGame {
public:
    // Games with the same servers meet.
    OtherGame(std::filesystem::path servers, std::filesystem::path device)
        : servers(std::move(servers)),
          device(std::move(device)) {}
    ~OtherGame() { Kill(); }
    OtherGame(const OtherGame&) = delete;
    OtherGame& operator=(const OtherGame&) = delete;

    // The next run. Somebody may change first what the device remembers.
    void Begin(const std::function<void(Engine::PreferenceStore&)>& change = {});
    // It is gone from one moment to the next.
    void Kill();

    // A command of the drive tool, and its answer.
    Engine::Json Do(const std::string& command);
    int Get(const std::string& key) { return Do("get " + key)["value"].get<int>(); }
    // Does whatever of these can be done, again and again.
    void TryUntil(std::initializer_list<const char*> commands, const std::function<bool()>& isSo,
                  const std::string& what);
    // Whether this can be read anywhere on the screen.
    bool Shows(const std::string& text) { return Do("texts").dump().find(text) != std::string::npos; }

private:
    std::string Ask(const std::string& command);

    const std::filesystem::path servers, device;
    pid_t process = -1;
    int line = -1;
};

}  // namespace Game
