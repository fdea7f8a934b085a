#include "game/server/Referee.h"

#include "engine/scene/Singleton.h"
#include "game/server/LocalReferee.h"

namespace Game {

namespace {

class RefereesChair : public Engine::Singleton<RefereesChair> {
public:
    std::unique_ptr<Referee> referee = std::make_unique<LocalReferee>();
};

}  // namespace

Referee& Referee::Instance() { return *RefereesChair::Instance().referee; }

void Referee::Appoint(std::unique_ptr<Referee> referee) {
    RefereesChair::Instance().referee = std::move(referee);
}

}  // namespace Game
