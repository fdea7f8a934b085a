#pragma once

#include <string>

#include "game/level/lessons/Match3FtueManager.h"
#include "game/park/HomeStep.h"
#include "game/park/bins/InventoryBin.h"
#include "game/state/Stored.h"

namespace Game {

// What a full bin brings: each kind derives its own.
class FullBin : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&FullBin::bin, &FullBin::ftueManager>(); }

protected:
    // By the feature that it fills for, a FeatureNames value.
    explicit FullBin(const std::string& feature)
        : ftueComplete(feature + "FtueComplete"),
          lesson("bin-" + feature) {}

    // The bin has its moment. The first time, the host tells what it is good for.
    Engine::Routine ShowFull();

    Engine::Handle<InventoryBin> bin;

private:
    Engine::Handle<Rivoze::Source::Match3::Match3FtueManager> ftueManager;
    Stored<int> ftueComplete;
    const std::string lesson;
};

}  // namespace Game
