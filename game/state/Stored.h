#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/Handle.h"
#include "engine/core/Journal.h"
#include "engine/data/Json.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

// How a value stands in the preference store as a text, where the store has no type for it. Reading throws
// Engine::DataError. Records and lists have a line for it in their .cpp: see StoredRecord.h.
template <class T>
struct StoredText {
    static std::string Write(const T& value);
    static T Read(const std::string& text);
};

template <>
struct StoredText<std::int64_t> {
    static std::string Write(std::int64_t number);
    static std::int64_t Read(const std::string& text);
};
template <>
struct StoredText<Engine::DateTime> {
    static std::string Write(Engine::DateTime date);
    static Engine::DateTime Read(const std::string& text);
};

// A value that outlives the run: `Stored<int> tickets{"tickets", 7000}`. It is stored as soon as it is made
// and with every change, and tells who shows it. Whoever needs one declares it where it belongs. What the
// store holds is the value, so that two of these with one key always agree.
template <class T>
class Stored : public Engine::Handled {
    static constexpr bool isNumber = (std::integral<T> && !std::same_as<T, bool>) || std::floating_point<T>;
    using Wide = std::conditional_t<std::integral<T>, std::int64_t, double>;

public:
    using Handler = typename Engine::Event<const T&>::Handler;

    // Takes what is stored, else the value given.
    explicit Stored(std::string key, T initial = {})
        : key(std::move(key)),
          initial(std::move(initial)),
          value(this->initial) {
        Write(Get());
    }

    // Good until the next call.
    const T& Get() const {
        const Engine::Preference* entry = Store().Find(key);
        // Everything was forgotten, as for a new player.
        if (!entry) return initial;
        if constexpr (std::same_as<T, bool>) {
            // Whatever else is written there means no.
            if (const auto* stored = std::get_if<std::int32_t>(entry)) value = *stored == 1;
        } else if constexpr (hasOwnForm) {
            if (const T* stored = std::get_if<T>(entry)) value = *stored;
        } else if (const auto* text = std::get_if<std::string>(entry)) {
            Read(*text);
        }
        return value;
    }

    // Handlers are told even when the value stays the same.
    void Set(T newValue) { Put(std::move(newValue), Telling::All); }
    // Whoever shows it goes on as it is.
    void SetWithoutBroadcast(T newValue) { Put(std::move(newValue), Telling::Nobody); }
    // For a part of a record or a list: `sections.Change([](auto& list) { list.push_back(section); })`.
    template <class Edit>
    void Change(Edit edit) {
        T newValue = Get();
        edit(newValue);
        Set(std::move(newValue));
    }

    void Add(T amount, bool skipCallback = false) requires isNumber {
        constexpr Wide least = std::numeric_limits<T>::lowest(), most = std::numeric_limits<T>::max();
        const T sum = static_cast<T>(std::clamp(Wide{Get()} + amount, least, most));
        skipCallback ? SetWithoutBroadcast(sum) : Set(sum);
    }
    // Nobody owes anything: it stops at 0.
    void Deduct(T amount) requires isNumber { Set(static_cast<T>(std::max(Wide{0}, Wide{Get()} - amount))); }
    // The store forgets it, and it is as for a new player. Promised to other programs.
    void DeleteKey() { Store().Delete(key); }

    // Called with the new value, once it is stored.
    Engine::Subscription Subscribe(Handler handler) {
        FollowTools();
        return changed.Subscribe(std::move(handler));
    }
    template <class Owner>
    Engine::Subscription Subscribe(Engine::Handle<Owner> owner, Handler handler) {
        FollowTools();
        return changed.Subscribe(owner, std::move(handler));
    }
    void Unsubscribe(Engine::Subscription subscription) { changed.Unsubscribe(subscription); }
    // Only when it has become another one.
    Engine::Event<> OnValueChanged;

    // Whether they are the same: stored in one place, with the same start, and as they are now.
    friend bool operator==(const Stored& a, const Stored& b) {
        return a.key == b.key && a.initial == b.initial && a.Get() == b.Get();
    }

private:
    enum class Telling { All, Nobody };
    void Put(T newValue, Telling whom) {
        // Nobody pays for a comparison that nobody wants.
        const bool isCompared = whom == Telling::All && OnValueChanged.HasHandlers();
        const std::optional<Engine::Preference> before = isCompared ? Entry() : std::nullopt;
        Write(newValue);
        if (whom == Telling::All) changed(newValue);
        if (isCompared && before != Entry()) OnValueChanged();
    }
    std::optional<Engine::Preference> Entry() const {
        const Engine::Preference* entry = Store().Find(key);
        return entry ? std::optional(*entry) : std::nullopt;
    }

    static constexpr bool hasOwnForm =
        std::same_as<T, std::int32_t> || std::same_as<T, float> || std::same_as<T, std::string>;

    static Engine::PreferenceStore& Store() { return Engine::PreferenceStore::Current(); }

    // Two values of different kinds under one key would each wipe out what the other holds.
    bool IsSomebodyElses() const {
        const Engine::Preference* entry = Store().Find(key);
        if (!entry) return false;
        if constexpr (std::same_as<T, bool>) return !std::holds_alternative<std::int32_t>(*entry);
        if constexpr (hasOwnForm) return !std::holds_alternative<T>(*entry);
        return !std::holds_alternative<std::string>(*entry);
    }

    void Write(const T& newValue) {
        value = newValue;
        if (IsSomebodyElses())
            return Engine::LogError("'" + key + "' is stored as something else, and stays as it is");
        if constexpr (std::same_as<T, bool>) {
            Store().Set(key, newValue ? 1 : 0);
        } else if constexpr (hasOwnForm) {
            Store().Set(key, newValue);
        } else {
            lastRead = StoredText<T>::Write(newValue);
            Store().Set(key, lastRead);
        }
    }

    void Read(const std::string& text) const {
        // Local times change with the device's zone.
        constexpr bool mayMeanSomethingElse = std::same_as<T, Engine::DateTime>;
        if (!mayMeanSomethingElse && text == lastRead) return;
        lastRead = text;
        try {
            value = StoredText<T>::Read(text);
        } catch (const Engine::DataError& error) {
            Engine::LogError("The stored value '" + key + "' is lost: " + error.what());
        }
    }

    void FollowTools() {
        if (std::exchange(followsTools, true)) return;
        Store().edited.Subscribe(Engine::Handle<Stored>(this), [this](const std::string& edited) {
            if (edited == key) changed(T(Get()));
        });
    }

    const std::string key;
    const T initial;
    // As it was read last. It stands in where the store holds nothing that makes sense.
    mutable T value;
    mutable std::string lastRead;
    Engine::Event<const T&> changed;
    bool followsTools = false;
};

}  // namespace Game
