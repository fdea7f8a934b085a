#pragma once

#include <functional>

#include "engine/ui/Toggle.h"

namespace Game {

// A switch for whoever sets it and hears of its changes in one call. Promised to other programs.
class GenericToggle : public Engine::Toggle {
public:
    // Without a callback the earlier one stays. Nothing is called now.
    void Set(bool on, std::function<void()> callback = {}) {
        Show(on);
        if (!callback) return;
        onChange.RemoveAllListeners();
        onChange.AddListener(std::move(callback));
    }
};

}  // namespace Game
