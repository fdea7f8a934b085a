#include "game/sound/Sfx.h"

#include "game/sound/AudioManager.h"

namespace Game {

using Engine::SceneObject;

void PlaySFX(std::string_view eventKey, SceneObject* gameObj) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().PostEvent(eventKey, gameObj);
}

void StopAllOfSFX(std::string_view eventKey, SceneObject* gameObj) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().StopEvent(eventKey, gameObj);
}

void SetRtpc(std::string_view id, float value, SceneObject* gameObj) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().SetRTPC(id, value, gameObj);
}

void SetState(std::string_view group, std::string_view stateID) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().SetState(group, stateID);
}

void LoadSoundBank(std::string_view id) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().LoadBank(id);
}

void UnloadSoundBank(std::string_view id) {
    if (AudioManager::DoesInstanceExist()) AudioManager::Instance().UnloadBank(id);
}

}  // namespace Game
