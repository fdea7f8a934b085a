#include "backend/game/Contest.h"

namespace Backend {

void Contest::AddBots(const Turn& turn, const ContestSeat& own, int bestBot,
                      std::vector<Contestant>& group) const {
    std::string id = name;
    for (const int part : {own.number, own.division, own.place}) id += '-' + std::to_string(part);
    const int bots = seats - 1;
    const Rules::ContestBots rivals(id, bots, bestBot, turn.rules.events.calendar.Run(name, own.number));
    // The first player is nobody's successor.
    for (int seat = static_cast<int>(group.size()) - 1; seat < bots; ++seat) {
        const std::size_t person = rivals.Person(seat, turn.rules.bots.All().size());
        group.push_back({Neighbours::IdOf(person), rivals.Score(seat, turn.now)});
    }
}

}  // namespace Backend
