#include "game/platform/DummyProviderLoginPopup.h"

#include "game/scenes/BaseScene.h"

namespace Game {

Engine::Task<std::optional<std::string>> DummyProviderLoginPopup::Ask() {
    BaseScene* const scene = BaseScene::CurrentScene.Get();
    const auto* dialog =
        scene ? scene->OpenPopup<DummyProviderLoginPopup>("title/DummyProviderLogin") : nullptr;
    if (!dialog) co_return std::nullopt;
    co_return co_await dialog->answer.Task();
}

void DummyProviderLoginPopup::WhenCreated() {
    Popup::WhenCreated();
    onGone.Subscribe([this](Popup&) { answer.TrySet(std::nullopt); });
}

void DummyProviderLoginPopup::LogIn() {
    answer.TrySet(email->Text());
    Close();
}

}  // namespace Game
