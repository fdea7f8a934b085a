/*
 * Keeps answers of the leaderboards by the question that led to them, in memory and in a file for
 * the next start. KeyOf shortens a question to a hash that serves as the key, and each entry also
 * holds the full parts of its question, with which Find makes sure that the key wasn't shared by
 * another one. The constructor loads the file and drops old entries; Remember and Clear change
 * memory and file together.
 */
#include "platform/leaderboards/LeaderboardCache.h"

#include <algorithm>
#include <chrono>

#include "engine/core/Clock.h"
#include "platform/core/TextHash.h"
#include "platform/core/telemetry/PlatformMetrics.h"

namespace Vuderaz::Platform::Leaderboards {
namespace {

using Texts = std::vector<std::string>;

// Age is checked only when the file is loaded; Find doesn't look at it while the platform runs.
constexpr std::chrono::hours longestMemory{12};

Texts Sorted(Texts texts) {
    std::ranges::sort(texts);
    return texts;
}

// Details keep the order given by the caller, while ids are sorted, so asking for z and a is the
// same question as asking for a and z.
Texts PartsOf(const Question& question, const Texts& details) {
    Texts parts{question.kind, question.leaderboardId, "Object"};
    parts.insert(parts.end(), details.begin(), details.end());
    std::ranges::copy(Sorted(question.entityIds), std::back_inserter(parts));
    return parts;
}

std::string KeyOf(const Question& question) {
    std::string text;
    // The details are sorted here but not in what Find compares. Ten places around player "7" and
    // seven around player "10" both end in "10_7" and share a key, so the later answer replaces
    // the earlier one, and Find tells them apart by their parts. Keys are stored in the file, so a
    // change here makes older entries unfindable.
    for (const std::string& part : PartsOf(question, Sorted(question.details)))
        text += (text.empty() ? "" : "_") + part;
    return std::to_string(HashOf(text));
}

}  // namespace

LeaderboardCache::LeaderboardCache(FilePersistency wanted, PlatformMetrics& metrics, PlatformLogger logger)
    : file(std::move(wanted)),
      logger(std::move(logger)) {
    Counter& valid = metrics.CreateCounter("vuderaz.platform.sdk.leaderboards.cache_hits_valid",
                                           "Leaderboards SDK valid cache hits");
    Counter& expired = metrics.CreateCounter("vuderaz.platform.sdk.leaderboards.cache_hits_expired",
                                             "Leaderboards SDK expired cache hits");
    const Engine::DateTime oldest = Engine::Clock::Current().UtcNow() - longestMemory;
    bool isOutdated = false;
    // Without a readable file the loop has nothing to go through and the cache starts empty. The
    // counters count the stored entries at this point, not later lookups.
    for (auto& [key, entry] : file.Read<decltype(entries)>().value_or(decltype(entries)())) {
        // An entry exactly twelve hours old is still kept: at 20:00 one from 08:00 stays and one
        // from 07:59 goes.
        const bool isValid = entry.writeTime >= oldest;
        (isValid ? valid : expired).Add(1);
        if (isValid)
            entries.Set(key, std::move(entry));
        else
            isOutdated = true;
    }
    // The file is written again only if something was dropped, so that old entries aren't read and
    // counted once more at the next start.
    if (isOutdated) Save();
}

std::optional<Entities> LeaderboardCache::Find(const Question& question) const {
    const Entry* entry = entries.Find(KeyOf(question));
    if (!entry || entry->question != PartsOf(question, question.details)) return std::nullopt;
    return entry->entities;
}

void LeaderboardCache::Remember(const Question& question, const Entities& entities) {
    entries.Set(KeyOf(question),
                {Engine::Clock::Current().UtcNow(), entities, PartsOf(question, question.details)});
    Save();
}

void LeaderboardCache::Clear() {
    entries.Clear();
    // If the file stayed, the forgotten answers would be back after the next start.
    file.Delete();
}

// Writes all entries anew each time. A failure is only logged, and the answers remain usable in
// memory until the platform ends.
void LeaderboardCache::Save() const {
    if (const Engine::Result<> written = file.Write(entries); !written)
        logger.LogWarning(written.error(), "[Leaderboards] The answers can't be kept for the next start");
}

}  // namespace Vuderaz::Platform::Leaderboards
