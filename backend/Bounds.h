#pragma once

#include <chrono>
#include <cstddef>
#include <string_view>

// What anybody may name, repeat and hold here, whoever they are. No honest game comes near any of it. Whoever
// reads a request looks here first, before anything is kept or looked up.
namespace Backend::Bounds {

// --- Named

// An account, a device, a leaderboard: they lie in the database for good.
constexpr std::size_t longestName = 64;
constexpr bool IsName(std::string_view text) { return !text.empty() && text.size() <= longestName; }
// What others will have to read.
constexpr std::size_t longestNote = 1'024;

// --- Repeated

// Values in one text: each takes many times what it says.
constexpr std::size_t mostValues = 50'000;
// Names in one question.
constexpr int mostNames = 50;
// Events, gains or lines of a log that come at once, what is written beside each of these lines, and how much
// that is in all.
constexpr int mostAtOnce = 1'000;
constexpr std::size_t longestBesideLine = 4 << 10, mostBesideLines = 1 << 20;
// What a player leaves in one table.
constexpr int mostRows = 200;
// Players in one question: somebody may ask about all their friends, and about themselves.
constexpr std::size_t mostPlayers = mostRows + 1;
// Friends by a link, which anybody may know. The other places are for those whom the player asks.
constexpr int mostFriendsByLink = 150;

// --- Held

// Connections, each of which takes an open file. A service often has 1,024 of them. So many are for those who
// come and go, and games that play have what is left. As long as no game needs these, some are lent to
// others.
constexpr std::size_t mostVisitors = 400, mostLent = 1'000;
// Whoever is silent for longer goes anyhow.
constexpr std::chrono::seconds patienceWithStrangers{5}, patienceWithPlayers{30};
// What is longer lies in the memory until all of it has been said, and only so many may say or hear it at
// once.
constexpr std::size_t longestUsual = 64 << 10, mostWithMore = 50;
// The servers' own files: their database, logs and sockets.
constexpr std::size_t mostOwnFiles = 50;
// Games aren't heard while so much that they asked for is still to be read.
constexpr std::size_t mostUnread = 256 << 10;

}  // namespace Backend::Bounds
