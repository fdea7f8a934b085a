#pragma once

#include <functional>
#include <map>
#include <string>

namespace Rivoze::Persistence {

// Switches that hold until the run ends. Two of them say that the game must stay connected when it is put
// away: a purchase or another device's progress is on its way. Promised to other programs.
struct RuntimePersistence {
    static bool GetBool(const std::string& key, bool defaultValue);
    // Told with every write, also of the same value.
    static void SetBool(const std::string& key, bool value);
    static inline std::function<void()> PropertyChanged;

    static constexpr auto WaitingForPurchase = "WaitingForPurchase";
    static constexpr auto WaitingForAccountSync = "WaitingForAccountSync";
    static bool PreventBackgroundDisconnect() {
        return GetBool(WaitingForPurchase, false) || GetBool(WaitingForAccountSync, false);
    }

private:
    static inline std::map<std::string, bool> switches;
};

}  // namespace Rivoze::Persistence
