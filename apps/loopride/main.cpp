#include <exception>
#include <iostream>

#include "apps/loopride/Options.h"
#include "engine/app/Window.h"
#include "engine/frame/Runtime.h"

int main(int count, char** words) {
    try {
        const Options options = Options::Read(count, words);
        const auto clock = options.headless ? Engine::Clock::Source::Hand : Engine::Clock::Source::Machine;
        Engine::Runtime game({clock, options.content});
        game.world.LoadScene(options.scene);
        if (options.headless) {
            game.RunFor(options.seconds);
            return 0;
        }
        const Engine::Window window("loopride");
        while (!game.app.IsQuitting()) game.RunFrame();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
