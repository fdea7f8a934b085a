/*
 * Takes the review schedule from the server's configuration: the cool-off is replaced on every
 * call, the first level only while none is stored, which preserves what WaitForNext has set.
 */
#include "game/park/review/RateUs.h"

#include <nlohmann/json.hpp>

#include "game/server/GameInitializer.h"

namespace Game {

void RateUs::Listen() {
    GameInitializer::Instance().WhenConfigured("GeneralConfig", [](const Engine::Json& config) {
        const int firstLevel = config.at("rateUsActivationAfterLevel").get<int>();
        Instance().coolOffLevels = config.at("rateUsCoolOffLevels").get<int>();
        if (Instance().showAfterLevel.Get() == never) Instance().showAfterLevel.Set(firstLevel);
    });
}

}  // namespace Game
