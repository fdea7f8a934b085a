#pragma once

#include <functional>
#include <string>

#include "engine/core/Journal.h"
#include "engine/core/Service.h"

namespace Engine {

// What the game hands to the device it runs on: pages for the browser, texts for the clipboard. A window
// passes them on; without one only the journal tells what was asked for.
class Outside : public Service<Outside> {
public:
    void OpenPage(const std::string& address) const {
        Log("Opens " + address);
        if (browser) browser(address);
    }
    void Copy(const std::string& text) const {
        Log("Copies " + text);
        if (clipboard) clipboard(text);
    }

    // The game goes off the screen, and keeps running.
    void PutAway() const {
        Log("Leaves the screen");
        if (minimize) minimize();
    }
    // It comes to the front again.
    void BringBack() const {
        Log("Comes to the front");
        if (raise) raise();
    }
    // Lets the player choose who gets a text. A computer has nobody to ask, so that it is copied.
    void Share(const std::string& text, const std::string& question) const {
        Log("Shares " + text + ": " + question);
        if (clipboard) clipboard(text);
    }

    std::function<void(const std::string&)> browser, clipboard;
    std::function<void()> minimize, raise;
};

}  // namespace Engine
