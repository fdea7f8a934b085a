#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterFriendsComponents(Engine::ComponentTypes& types);

}  // namespace Game
