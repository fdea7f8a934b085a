#include "game/ui/GenericToast.h"

#include <optional>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Game {
namespace {

struct ToastHelper {
    static auto Fields() { return Engine::Members<&ToastHelper::toastPrefab>(); }

    Engine::Template<GenericToast> toastPrefab;
};

}  // namespace

void ToastMessageHelper::ShowToast(const std::string& message, Engine::SceneObject& parent) {
    const std::optional<std::string> settings = Engine::Content::Current().Text("ToastHelper");
    if (!settings) return Engine::LogError("[ToastMessageHelper] Could not load ToastHelper.");
    const auto helper = Engine::ReadAs<ToastHelper>(Engine::ParseJson(*settings));
    helper.toastPrefab.Make(&parent).Set(message);
}

}  // namespace Game
