#include "game/park/bins/FullBin.h"

#include "game/state/AnalyticsHandler.h"
#include "game/state/FeatureNames.h"

namespace Game {

Engine::Routine FullBin::ShowFull() {
    co_await bin->ShowFull();
    if (IsExplained()) co_return;
    co_await Explain();
}

Engine::Routine FullBin::Explain() {
    const auto [text, step] =
        feature == FeatureNames::Shield   ? std::pair("barker_ftue_message_4", "FtueShieldAward")
        : feature == FeatureNames::Attack ? std::pair("barker_ftue_message_5", "FtueAttackAward")
                                          : std::pair("barker_ftue_message_6", "FtueRaidAward");
    using Size = Rivoze::Source::Match3::HostManner::Size;
    co_await genericOnboarding->With({.size = Size::Medium}).TellAbout(bin->Object(), text);
    genericOnboarding->Close();
    ftueComplete.Set(1);
    Rivoze::Source::AnalyticsHandler::Instance().SendFTUEAnalytic(step);
}

}  // namespace Game
