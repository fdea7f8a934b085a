#include "game/state/PreLevelPowerUpPlayerData.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/server/ServerWrapper.h"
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

std::string StoredText<std::vector<PreLevelPowerUp>>::Write(const std::vector<PreLevelPowerUp>& powerUps) {
    return RecordToText(powerUps, Engine::DataWriter(Engine::DataWriter::Enums::AsNames));
}

std::vector<PreLevelPowerUp> StoredText<std::vector<PreLevelPowerUp>>::Read(const std::string& text) {
    return RecordFromText<std::vector<PreLevelPowerUp>>(text);
}

int& PreLevelPowerUp::Delta(PreLevelPowerUpDelta kind) {
    switch (kind) {
        case PreLevelPowerUpDelta::Fifteen: return fifteenDelta;
        case PreLevelPowerUpDelta::Thirty: return thirtyDelta;
        default: return normalDelta;
    }
}

PreLevelPowerUpPlayerData::PreLevelPowerUpPlayerData()
    : powerUps("preLevelPowerUps", !ServerWrapper::UseServer) {
    if (ServerWrapper::UseServer) return;
    for (const Type type : {Type::Bomb, Type::Rocket, Type::ColorBomb}) {
        if (!Find(type)) powerUps.Add({type});
    }
}

const PreLevelPowerUp* PreLevelPowerUpPlayerData::Find(Type type) const {
    const auto found = std::ranges::find(powerUps.elements, type, &PreLevelPowerUp::type);
    return found == powerUps.elements.end() ? nullptr : &*found;
}

template <class Change>
bool PreLevelPowerUpPlayerData::With(Type type, Change change) {
    auto* powerUp = const_cast<PreLevelPowerUp*>(Find(type));
    if (!powerUp) return false;
    change(*powerUp);
    powerUps.StoreList();
    return true;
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

bool PreLevelPowerUpPlayerData::Add(Type type, int value) {
    return With(type, [&](PreLevelPowerUp& powerUp) { powerUp.balance += value; });
}

bool PreLevelPowerUpPlayerData::AddTime(Type type, int minutes) {
    return With(type, [&](PreLevelPowerUp& powerUp) {
        const DateTime from = IsFree(powerUp) ? *powerUp.freeUntil : Now();
        powerUp.freeUntil = from + std::chrono::minutes(minutes);
    });
}

bool PreLevelPowerUpPlayerData::IsPowerUpSelected(Type type) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp && powerUp->useOnMatch;
}

void PreLevelPowerUpPlayerData::TogglePowerUpUsage(Type type, bool select) {
    With(type, [&](PreLevelPowerUp& powerUp) { powerUp.useOnMatch = select; });
}

void PreLevelPowerUpPlayerData::UnselectPowerUp(Type type, bool hasUsed) {
    With(type, [&](PreLevelPowerUp& powerUp) {
        // One that was free when it was chosen may have run out since: the player isn't made to owe it.
        if (hasUsed && !IsFree(powerUp) && powerUp.balance > 0) --powerUp.balance;
        powerUp.useOnMatch = false;
    });
}

int PreLevelPowerUpPlayerData::GetDelta(Type type) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp ? powerUp->normalDelta : 0;
}

int PreLevelPowerUpPlayerData::GetTimedDeltaDuration(Type type) const {
    const PreLevelPowerUp* powerUp = Find(type);
    return powerUp ? std::max(0, powerUp->fifteenDelta * 15 + powerUp->thirtyDelta * 30) : 0;
}

bool PreLevelPowerUpPlayerData::HasAnyDelta() const {
    return std::ranges::any_of(powerUps.elements, [](const PreLevelPowerUp& powerUp) {
        return powerUp.normalDelta > 0 || powerUp.HasTimedDelta();
    });
}

bool PreLevelPowerUpPlayerData::AddDelta(Type type, PreLevelPowerUpDelta kind, int value) {
    return With(type, [&](PreLevelPowerUp& powerUp) { powerUp.Delta(kind) += value; });
}

bool PreLevelPowerUpPlayerData::SendDeltaToBalance(Type type) {
    return With(type, [](PreLevelPowerUp& powerUp) {
        powerUp.balance += powerUp.normalDelta;
        powerUp.normalDelta = 0;
    });
}

void PreLevelPowerUpPlayerData::SendAllNormalDeltasToBalance() {
    for (const PreLevelPowerUp& powerUp : powerUps.elements) SendDeltaToBalance(powerUp.type);
}

void PreLevelPowerUpPlayerData::ResetTimedDelta(Type type) {
    With(type, [](PreLevelPowerUp& powerUp) { powerUp.fifteenDelta = powerUp.thirtyDelta = 0; });
}

void PreLevelPowerUpPlayerData::ResetAllTimedDeltas() {
    for (const PreLevelPowerUp& powerUp : powerUps.elements) ResetTimedDelta(powerUp.type);
}

void PreLevelPowerUpPlayerData::InitializeData(const protos::PreLevelPowerUps& serverData) {
    powerUps.elements.clear();
    for (const protos::PreLevelPowerUpEntry& entry : serverData.values()) {
        const auto type = static_cast<Type>(entry.type());
        if (Find(type)) continue;
        PreLevelPowerUp& powerUp = powerUps.elements.emplace_back();
        powerUp.type = type;
        powerUp.balance = entry.balance();
        if (entry.has_free_until()) powerUp.freeUntil = Protocol::ToDateTime(entry.free_until());
    }
    powerUps.StoreList();
}

protos::PreLevelPowerUps PreLevelPowerUpPlayerData::PrepareDataToBeSent() {
    SendAllNormalDeltasToBalance();
    protos::PreLevelPowerUps data;
    for (const PreLevelPowerUp& powerUp : powerUps.elements) {
        protos::PreLevelPowerUpEntry& entry = *data.add_values();
        entry.set_type(static_cast<protos::PreLevelPowerUpType>(powerUp.type));
        entry.set_balance(powerUp.balance);
        if (powerUp.freeUntil) *entry.mutable_free_until() = Protocol::ToTimestamp(*powerUp.freeUntil);
    }
    return data;
}

}  // namespace Game
