#include "game/state/PreLevelPowerUpPlayerData.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "game/state/StoredRecord.h"
#include "protocol/Timestamps.h"
#include "protocol/pre_level_power_up.pb.h"

namespace Game {

using Engine::DateTime;
using Engine::TimeSpan;

namespace {

DateTime Now() { return Engine::Clock::Current().UtcNow(); }

bool IsFree(const PreLevelPowerUp& powerUp) { return powerUp.freeUntil && *powerUp.freeUntil > Now(); }

}  // namespace

template struct StoredText<std::vector<PreLevelPowerUp>>;

int& PreLevelPowerUp::Delta(PreLevelPowerUpDelta kind) {
    switch (kind) {
        case PreLevelPowerUpDelta::Fifteen: return fifteenDelta;
        case PreLevelPowerUpDelta::Thirty: return thirtyDelta;
        default: return normalDelta;
    }
}

PreLevelPowerUpPlayerData::PreLevelPowerUpPlayerData() { AddMissingTypes(); }

void PreLevelPowerUpPlayerData::AddMissingTypes() {
    powerUps.Change([](std::vector<PreLevelPowerUp>& all) {
        for (const Type type : {Type::Bomb, Type::Rocket, Type::ColorBomb}) {
            if (std::ranges::count(all, type, &PreLevelPowerUp::type) == 0) all.push_back({type});
        }
    });
}

const PreLevelPowerUp* PreLevelPowerUpPlayerData::Find(Type type) const {
    const std::vector<PreLevelPowerUp>& all = powerUps.Get();
    const auto found = std::ranges::find(all, type, &PreLevelPowerUp::type);
    return found == all.end() ? nullptr : &*found;
}

template <class Edit>
void PreLevelPowerUpPlayerData::With(Type type, Edit edit) {
    if (!Find(type)) return;
    powerUps.Change([&](std::vector<PreLevelPowerUp>& all) {
        edit(*std::ranges::find(all, type, &PreLevelPowerUp::type));
    });
}

int PreLevelPowerUpPlayerData::GetPowerUpBalance(Type type) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp ? powerUp->balance : 0;
}

bool PreLevelPowerUpPlayerData::HasPowerUpAvailable(Type type) const {
    return GetPowerUpBalance(type) > 0 || HasTimedPowerUpAvailable(type);
}

bool PreLevelPowerUpPlayerData::HasTimedPowerUpAvailable(Type type) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp && IsFree(*powerUp);
}

TimeSpan PreLevelPowerUpPlayerData::GetTimedPowerUpDuration(Type type) const {
    return HasTimedPowerUpAvailable(type) ? *Find(type)->freeUntil - Now() : TimeSpan();
}

void PreLevelPowerUpPlayerData::Add(Type type, int value) {
    With(type, [&](PreLevelPowerUp& powerUp) { powerUp.balance += value; });
}

void PreLevelPowerUpPlayerData::AddTime(Type type, int minutes) {
    With(type, [&](PreLevelPowerUp& powerUp) {
        const DateTime from = IsFree(powerUp) ? *powerUp.freeUntil : Now();
        powerUp.freeUntil = from + std::chrono::minutes(minutes);
    });
}

bool PreLevelPowerUpPlayerData::IsPowerUpSelected(Type type) const { return selected.contains(type); }

void PreLevelPowerUpPlayerData::TogglePowerUpUsage(Type type, bool select) {
    if (select && Find(type)) {
        selected[type] = HasTimedPowerUpAvailable(type);
    } else {
        selected.erase(type);
    }
}

int PreLevelPowerUpPlayerData::GetDelta(Type type, PreLevelPowerUpDelta kind) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp ? PreLevelPowerUp(*powerUp).Delta(kind) : 0;
}

void PreLevelPowerUpPlayerData::AddDelta(Type type, PreLevelPowerUpDelta kind, int value) {
    With(type, [&](PreLevelPowerUp& powerUp) { powerUp.Delta(kind) += value; });
}

void PreLevelPowerUpPlayerData::CountDelta(Type type, PreLevelPowerUpDelta kind) {
    With(type, [&](PreLevelPowerUp& powerUp) {
        const int waiting = std::exchange(powerUp.Delta(kind), 0);
        if (kind == PreLevelPowerUpDelta::Normal) powerUp.balance += waiting;
    });
}

void PreLevelPowerUpPlayerData::InitializeData(const protos::PreLevelPowerUps& serverData) {
    std::vector<PreLevelPowerUp> told;
    for (const protos::PreLevelPowerUpEntry& entry : serverData.values()) {
        const auto type = static_cast<Type>(entry.type());
        if (std::ranges::count(told, type, &PreLevelPowerUp::type) > 0) continue;
        PreLevelPowerUp& powerUp = told.emplace_back();
        powerUp.type = type;
        powerUp.balance = entry.balance();
        if (entry.has_free_until()) powerUp.freeUntil = Protocol::ToDateTime(entry.free_until());
    }
    powerUps.Set(std::move(told));
    AddMissingTypes();
}

protos::PreLevelPowerUps PreLevelPowerUpPlayerData::PrepareDataToBeSent() {
    for (const Type type : {Type::Rocket, Type::Bomb, Type::ColorBomb})
        CountDelta(type, PreLevelPowerUpDelta::Normal);
    protos::PreLevelPowerUps data;
    for (const PreLevelPowerUp& powerUp : powerUps.Get()) {
        protos::PreLevelPowerUpEntry& entry = *data.add_values();
        entry.set_type(static_cast<protos::PreLevelPowerUpType>(powerUp.type));
        entry.set_balance(powerUp.balance);
        if (powerUp.freeUntil) *entry.mutable_free_until() = Protocol::ToTimestamp(*powerUp.freeUntil);
    }
    return data;
}

}  // namespace Game
