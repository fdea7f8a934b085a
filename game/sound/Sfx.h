#pragma once

#include <string_view>

namespace Engine {
class SceneObject;
}

// What the game asks of its sound, by name. Nothing happens where there is no AudioManager.
namespace Game {

// Plays the sound of that key, on an object or for all.
void PlaySFX(std::string_view eventKey, Engine::SceneObject* gameObj = nullptr);
// Stops it wherever it plays.
void StopAllOfSFX(std::string_view eventKey, Engine::SceneObject* gameObj = nullptr);

void SetRtpc(std::string_view id, float value, Engine::SceneObject* gameObj = nullptr);
void SetState(std::string_view group, std::string_view stateID);

void LoadSoundBank(std::string_view id);
void UnloadSoundBank(std::string_view id);

}  // namespace Game
