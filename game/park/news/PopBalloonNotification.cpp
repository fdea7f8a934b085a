#include "game/park/news/PopBalloonNotification.h"

#include "engine/async/Waits.h"
#include "engine/ui/motion/AwardFlight.h"
#include "engine/ui/motion/Motion.h"
#include "game/sound/Sfx.h"

namespace Game {

Engine::Routine PopBalloonNotification::Tell(NewsFeedAction raid, Engine::Vec3 coins) {
    profileImage->Show(raid.Picture());
    message->SetText("raided_message", raid.playerName, raid.raidedCoins);
    Object().SetActive(true);
    Engine::Motion::Appear(Object());
    PlaySFX("sfx_ui_balloon_prize");
    constexpr int mostCoins = 6;
    Engine::AwardFlight::Launch("ui/coin", coins, profileImage->Object(), mostCoins);
    constexpr float readingTime = 3;
    // Also when nobody waits for it any more.
    After(readingTime, [this] { Object().SetActive(false); });
    co_await Engine::Seconds(readingTime);
}

}  // namespace Game
