/*
 * Collects entries into letters, keeps them in a file and delivers them one after another, oldest
 * first. Add fills the last letter or opens a new one, Send starts a delivery unless one is
 * running, and Save writes the file if something has changed. A letter gets its id just before it
 * first leaves; from then on it takes no more entries.
 */
#include "platform/core/networking/Outbox.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/core/Uuid.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;
using Engine::Task;

constexpr std::size_t mostFullLetters = 10;
// Only in the file: the collector has it beside the letter.
constexpr const char* id = "id";
// What fails leaves again with the next `Send`, if it still may.
constexpr PlatformNetworkingOptions once{.exponentialBackoffMaxAttempts = 1};

constexpr int badRequest = 400, tooLarge = 413;

// Gives 0 for an error that isn't a service's refusal, such as a lost connection, so that it
// matches neither code for which a letter is given up.
int CodeOf(const Exception& error) {
    const auto* refusal = Engine::ErrorAs<ServiceError>(error);
    return refusal ? refusal->code : 0;
}

}  // namespace

Outbox::Outbox(FilePersistency kept, IPlatformNetworking& networking, Address address, Permission mayLeave)
    : file(std::move(kept)),
      collector(networking, address.host),
      address(address),
      mayLeave(std::move(mayLeave)),
      letters(file.Read<std::vector<Json>>(Engine::NullMembers::Kept).value_or(std::vector<Json>())) {
    // The rest of the class indexes the entries as an array without checking, so whatever else the
    // file holds is dropped here.
    std::erase_if(letters, [&](const Json& letter) {
        return !letter.is_object() || !letter.contains(address.entries) ||
               !letter[address.entries].is_array();
    });
}

bool Outbox::IsFull() const {
    std::size_t count = 0;
    // Entries are counted, not letters: with the default of 200 to a letter, the outbox is full at
    // 2000.
    for (const Json& letter : letters) count += letter[address.entries].size();
    return count >= mostFullLetters * address.mostEntries;
}

bool Outbox::IsOpen(const Json& head) const {
    // An id means the letter may have reached the collector, and its content must not change under
    // the same key.
    if (letters.empty() || letters.back().contains(id)) return false;
    const Json& last = letters.back();
    return last[address.entries].size() < address.mostEntries &&
           std::ranges::all_of(head.items(), [&](const auto& member) {
               return last.contains(member.key()) && last[member.key()] == member.value();
           });
}

void Outbox::Add(const Json& head, Json entry) {
    while (IsFull()) letters.erase(letters.begin());
    if (!IsOpen(head)) letters.push_back(head);
    letters.back()[address.entries].push_back(std::move(entry));
    isSaved = false;
}

void Outbox::Send() {
    // A delivery under way looks at the list anew after each letter, and so also takes those added
    // meanwhile.
    if (!isDelivering && !letters.empty()) Deliver();
    Save();
}

// Ends as cancelled with the platform, and so never touches an outbox that is gone.
Task<> Outbox::Deliver() {
    isDelivering = true;
    while (!letters.empty() && mayLeave()) {
        // A copy, because Add or Clear may change the list while the answer is awaited.
        Json letter = letters.front();
        if (!letter.contains(id)) {
            letters.front()[id] = letter[id] = Engine::NewUuid();
            isSaved = false;
        }
        // The id must be in the file before the letter leaves, or a restarted game would send it
        // again under another one.
        Save();
        const std::string name = letter[id];
        letter.erase(id);
        const Result<> taken = co_await collector.Ask({.route = address.route,
                                                       .body = ToJson(letter),
                                                       .headers = {{"Idempotency-Key", name}},
                                                       .options = once});
        const int refusal = CodeOf(taken.error());
        // With these it would be the same with every further try.
        if (!taken && refusal != badRequest && refusal != tooLarge) break;
        // Others may stand in its place by now.
        const auto place =
            std::ranges::find_if(letters, [&](const Json& other) { return other.value(id, "") == name; });
        if (place == letters.end()) continue;
        // Halves carry no id, since it was erased from the copy, and so leave as new letters.
        // Without halves the letter is simply removed, be it delivered, refused as bad or too
        // small to cut.
        const std::vector<Json> halves = refusal == tooLarge ? HalvesOf(letter) : std::vector<Json>();
        letters.insert(letters.erase(place), halves.begin(), halves.end());
        isSaved = false;
    }
    isDelivering = false;
    Save();
}

std::vector<Json> Outbox::HalvesOf(const Json& letter) const {
    const Json::json_pointer place(address.divided);
    const Json all = letter.contains(place) ? letter[place] : Json();
    if (!all.is_array() || all.size() < 2) return {};
    // Five entries are cut into two and three; both halves keep the letter's other members.
    const auto middle = all.begin() + static_cast<std::ptrdiff_t>(all.size() / 2);
    std::vector<Json> halves(2, letter);
    halves[0][place] = Json::array_t(all.begin(), middle);
    halves[1][place] = Json::array_t(middle, all.end());
    return halves;
}

void Outbox::Save() {
    if (std::exchange(isSaved, true)) return;
    if (letters.empty()) return file.Delete();
    if (const Result<> written = file.WriteInPassing(letters); !written)
        Engine::LogWarning("What waits for a collector can't be kept: " + Engine::Describe(written.error()));
}

void Outbox::Clear() {
    letters.clear();
    isSaved = false;
    Save();
}

}  // namespace Vuderaz::Platform
