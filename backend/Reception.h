#pragma once

#include <deque>
#include <optional>
#include <string>

#include "backend/Database.h"
#include "backend/Pace.h"
#include "backend/Service.h"

namespace Backend {

// Decides about each request before its body is read: who is to answer, who asks, and how much they may say.
// No service hears of what isn't let in here.
class Reception {
public:
    Reception(Database& database, Settings settings);

    struct Entry {
        // Why nobody will answer.
        std::optional<Answer> refusal;
        const Operation* operation = nullptr;
        Player player;
        // By which their haste is known.
        std::string who;
        std::size_t largestBody = 0;
    };
    // Takes a request without its body.
    Entry Admit(const Request& request);
    Answer Take(const Entry& entry, Request request);

private:
    const Operation* Find(const Request& request) const;
    Answer Ask(const Entry& entry, Request request);

    Database& database;
    Settings settings;
    std::vector<Service> services;
    // What players were told lately, the last first. Whoever didn't hear it sends the request again, under
    // the same name.
    struct Told {
        std::string name;
        Answer answer;
    };
    std::deque<Told> told;
    // Many strangers may come from one address, and what counts is what they leave here: accounts, say.
    // Players ask all the time.
    Pace strangers{100, std::chrono::milliseconds(200)}, players{100, std::chrono::milliseconds(100)};
};

}  // namespace Backend
