#include "game/park/gains/Gains.h"

#include <algorithm>

#include "engine/ui/motion/AwardFlight.h"
#include "game/park/StarMeter.h"
#include "game/park/gains/GainTarget.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

namespace {

RewardsManager& Rewards() { return GlobalManager::Instance().rewardsManager; }

void Fly(GainTarget& target, Engine::Name picture, int amount, Engine::Vec3 from, const char* landingSfx,
         std::function<void()> whenThere) {
    // More than a handful can't be told apart.
    constexpr int most = 8;
    const auto landed = [landingSfx, whenThere = std::move(whenThere)](int count) {
        PlaySFX(landingSfx);
        if (count == 1 && whenThere) whenThere();
    };
    Engine::AwardFlight::Launch(picture, from, target.Object(), std::clamp(amount, 1, most), landed);
}

bool IsOnItsWay(protos::AwardType kind) {
    const auto flies = [name = Rules::AwardTypeToString(kind)](const GainTarget* target) {
        return target->onTheirWay.contains(name);
    };
    return std::ranges::any_of(GainTarget::All(), flies);
}

}  // namespace

bool Gains::AreWaiting() {
    const std::vector<Gain> waiting = Rewards().Waiting();
    return std::ranges::any_of(waiting, [](const Gain& gain) { return !IsOnItsWay(gain.kind); });
}

bool Gains::AreOnTheirWay() {
    const auto isAwaited = [](const GainTarget* target) { return !target->onTheirWay.empty(); };
    return std::ranges::any_of(GainTarget::All(), isAwaited);
}

void Gains::Collect(Engine::Vec3 from) {
    for (const Gain& gain : Rewards().Waiting()) Collect(gain.kind, from);
}

bool Gains::Collect(protos::AwardType kind, Engine::Vec3 from) {
    const std::vector<Gain> waiting = Rewards().Waiting();
    const auto gain = std::ranges::find(waiting, kind, &Gain::kind);
    if (gain == waiting.end()) return false;
    if (IsOnItsWay(kind)) return true;
    const std::string name(Rules::AwardTypeToString(kind));
    const Engine::Handle<GainTarget> target(GainTarget::For(name));
    if (target) target->onTheirWay.insert(name);
    Show(kind, gain->amount, from, [kind, name, target] {
        if (target) target->onTheirWay.erase(name);
        if (ServerWrapper::Instance().IsReplaced()) return;
        // All there is by now, so that nothing counts twice that was counted for another reason meanwhile.
        Rewards().CollectDelta(kind);
    });
    return true;
}

void Gains::Show(protos::AwardType kind, int amount, Engine::Vec3 from, std::function<void()> whenThere) {
    if (GainTarget* target = GainTarget::For(Rules::AwardTypeToString(kind)))
        return Fly(*target, RewardsManager::GetRewardSprite(kind), amount, from, "sfx_ui_btn_collect_money",
                   std::move(whenThere));
    if (whenThere) whenThere();
}

void Gains::ShowStar(Engine::Vec3 from, std::function<void()> whenThere) {
    GainTarget* const target = GainTarget::For("Stars");
    const auto landed = [meter = Engine::Handle<StarMeter>(target ? target->Get<StarMeter>() : nullptr),
                         whenThere = std::move(whenThere)] {
        if (meter) meter->FillUp();
        if (whenThere) whenThere();
    };
    if (!target) return landed();
    PlaySFX("sfx_ui_star_collect_start");
    Fly(*target, "ui/star-full", 1, from, "sfx_ui_star_collect_end", landed);
}

}  // namespace Game
