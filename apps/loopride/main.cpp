#include <exception>
#include <iostream>

#include "apps/loopride/Options.h"
#include "engine/app/Shot.h"
#include "engine/app/Window.h"
#include "engine/frame/Runtime.h"
#include "game/GameComponents.h"

namespace {

void RunUnseen(Engine::Runtime& game, const Options& options) {
    game.RunFor(options.seconds);
    if (options.shot.empty()) return;
    const Engine::Result<> written = Engine::Shot().Take().WritePng(options.shot);
    if (!written) throw std::runtime_error(Engine::Describe(written.error()));
}

void RunInWindow(Engine::Runtime& game) {
    const Engine::Window window("loopride");
    while (!game.app.IsQuitting()) game.RunFrame();
}

}  // namespace

int main(int count, char** words) {
    try {
        const Options options = Options::Read(count, words);
        const auto clock = options.headless ? Engine::Clock::Source::Hand : Engine::Clock::Source::Machine;
        Engine::Runtime game({clock, options.content, options.store});
        Game::RegisterGameComponents(game.componentTypes);
        game.world.LoadScene(options.scene);
        options.headless ? RunUnseen(game, options) : RunInWindow(game);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
