#pragma once

#include <string_view>

#include "engine/core/Handle.h"

namespace VUV::Liveops {

// A part of the SDK that a host can switch on. When it goes, whatever it still waits for is heard by nobody.
class ILiveopsModule : public Engine::Handled {
public:
    virtual std::string_view ModuleName() const = 0;
    virtual void Initialize() {}
};

}  // namespace VUV::Liveops
