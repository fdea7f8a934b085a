#include "game/park/bins/FullBin.h"

#include "game/state/AnalyticsHandler.h"
#include "game/state/FeatureNames.h"

namespace Game {

Engine::Routine FullBin::ShowFull() {
    Engine::Routine moment = bin->ShowFull();
    co_await moment;
    if (ftueComplete.Get() != 0) co_return;
    Engine::Routine lesson = Explain();
    co_await lesson;
}

Engine::Routine FullBin::Explain() {
    const auto [text, step] =
        feature == FeatureNames::Shield   ? std::pair("barker_ftue_message_4", "FtueShieldAward")
        : feature == FeatureNames::Attack ? std::pair("barker_ftue_message_5", "FtueAttackAward")
                                          : std::pair("barker_ftue_message_6", "FtueRaidAward");
    using Size = Rivoze::Source::Match3::HostManner::Size;
    Engine::Routine lesson = genericOnboarding->With({.size = Size::Medium}).TellAbout(bin->Object(), text);
    co_await lesson;
    genericOnboarding->Close();
    ftueComplete.Set(1);
    Rivoze::Source::AnalyticsHandler::Instance().SendFTUEAnalytic(step);
}

}  // namespace Game
