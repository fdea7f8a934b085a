#pragma once

#include <string>

#include "game/park/HomeStep.h"
#include "game/park/bins/InventoryBin.h"
#include "game/park/lessons/GenericOnboarding.h"
#include "game/state/Stored.h"

namespace Game {

// What a full bin brings: each kind derives its own.
class FullBin : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&FullBin::bin, &FullBin::genericOnboarding>(); }

protected:
    // By the feature that it fills for, a FeatureNames value.
    explicit FullBin(const std::string& feature) : feature(feature), ftueComplete(feature + "FtueComplete") {}

    // The bin has its moment. The first time, the host tells what it is good for.
    Engine::Routine ShowFull();
    bool IsExplained() const { return ftueComplete.Get() != 0; }

    Engine::Handle<InventoryBin> bin;

private:
    Engine::Routine Explain();

    Engine::Handle<GenericOnboarding> genericOnboarding;
    const std::string feature;
    Stored<int> ftueComplete;
};

}  // namespace Game
