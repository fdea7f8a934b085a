#pragma once

#include <string>

#include "engine/core/Event.h"

namespace VUV::Liveops::DynamicRenderer {

class IDynamicViewController;

struct DynamicControllerArgs {
    IDynamicViewController* controller = nullptr;
};

// A player tapped a button of an offer.
struct DynamicControllerCTAArgs : DynamicControllerArgs {
    // "url" or "event", and which.
    std::string action, event;
};

// What happens to offers on the screen, for whoever sells them. These hear every offer, and outlive all of
// them.
struct DynamicRendererEvents {
    static inline Engine::Event<const DynamicControllerCTAArgs&> OnCTA;
    static inline Engine::Event<const DynamicControllerArgs&> OnLoad, OnShow, OnHide, OnDestroyed;

    // Back to a fresh process, for tests.
    static void Reset() {
        OnCTA.Clear();
        for (auto* event : {&OnLoad, &OnShow, &OnHide, &OnDestroyed}) event->Clear();
    }
};

}  // namespace VUV::Liveops::DynamicRenderer
