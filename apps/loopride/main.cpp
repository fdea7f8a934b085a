/*
 * Runs the game from its command line to its last frame. A link goes to a game that is already
 * running, if there is one; otherwise main builds the runtime, prepares the game while the window
 * is still opening, and enters the editor, a level or a scene. Then frames follow each other until
 * the game quits, or commands from the standard input take over. The locals are destroyed in
 * reverse, so what refers to the servers, the window or the benchmarking has to be declared after
 * them.
 */
#include <malloc.h>
#include <unistd.h>

#include <exception>
#include <iostream>
#include <optional>
#include <utility>

#include "apps/loopride/Options.h"
#include "engine/app/LinkInbox.h"
#include "engine/app/Shot.h"
#include "engine/app/Window.h"
#include "engine/core/CrashReport.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/cheats/CheatCommands.h"
#include "game/cheats/CheatsHandle.h"
#include "game/cheats/PlayerCommands.h"
#include "game/editor/EditorSession.h"
#include "game/level/LevelCommands.h"
#include "game/platform/VellocBenchmarking.h"
#include "game/startup/GameServers.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"
#include "game/tools/ToolCommands.h"
#include "liveops/view/OfferCommands.h"
#include "liveops/view/PageCommand.h"
#include "platform/local/KnownServers.h"
#include "platform/local/ServerProcess.h"

namespace {

using Rivoze::Source::Match3::EditorSession;

// Chooses how the game gets its servers. Those that run already come first; otherwise a process of
// its own is set up with the folder it remembers players in, which is "backend" among the game's
// files unless the options name another.
std::unique_ptr<Vuderaz::Platform::ServerLauncher> Servers(const Options& options,
                                                           const Engine::Runtime& game) {
    if (options.knownServers) return std::make_unique<Vuderaz::Platform::KnownServers>(*options.knownServers);
    std::filesystem::path memory = game.files.PathOf("backend");
    if (!options.serverMemory.empty()) {
        // It once lay among the game's own files.
        std::error_code ignored;
        // Moves the old folder only if the new one isn't there yet, so players already remembered
        // there aren't replaced. A failure, as when there is no old folder, is ignored, and the
        // new place is used all the same.
        if (!std::filesystem::exists(options.serverMemory))
            std::filesystem::rename(memory, options.serverMemory, ignored);
        memory = options.serverMemory;
    }
    return std::make_unique<Vuderaz::Platform::ServerProcess>(
        LOOPRIDE_BACKEND, memory, options.developer || options.drive, options.content);
}

// What whoever builds or tries the game can let it do.
struct Workshop {
    // The lambdas hold this object and both arguments by reference. main builds it in place, after
    // the servers and the benchmarking, so all of these stay where they are for as long as the
    // commands exist.
    Workshop(Game::GameServers& servers, Rivoze::VellocBenchmarking& benchmarking) {
        using namespace VUV::Liveops::DynamicRenderer;
        Game::AddCommands(commands);
        Game::AddCheatCommands(commands);
        commands.AddGroup("Tools", [&](Engine::Commands&) {
            shot.AddTo(commands);
            Game::AddToolCommands(commands);
            benchmarking.AddTo(commands);
        });
        commands.AddGroup("Services", [&](Engine::Commands&) { servers.AddTo(commands); });
        commands.AddGroup("Pages and offers", AddOfferCommands);
        commands.AddGroup("Pages and offers", AddPageCommand);
    }

    Engine::Commands commands;
    Engine::Shot shot;
};

// Plays a driven game until its input ends, with one frame before the first command and one after
// the last. The task is kept in a local so that it lives as long as the commands run.
void PlayByCommands(Engine::Runtime& game, Engine::Commands& commands) {
    // Until the servers have told who plays, frames take as long as anywhere.
    const Engine::Task<> arriving = Game::UntilPlayerIsKnown();
    // In which a scene fills what it shows.
    game.RunFrame();
    // Only somebody at a terminal needs this hint. It goes to the error output because the answers
    // to commands have the standard output.
    if (isatty(STDIN_FILENO)) std::cerr << "Type commands, one a line: help lists them\n";
    Engine::Drive(game, commands).RunAll(std::cin, std::cout);
    // Whoever keeps something for the next run hears of the end.
    game.app.Quit();
    // No loop of frames follows in a driven game, so the one in which the game can react to Quit
    // is run by hand.
    game.RunFrame();
}

}  // namespace

// Both limits are set before anything big is allocated. 1 << 20 is 1 MiB: glibc maps blocks from
// that size on separately and returns them when they are freed. 16 << 20 lets 16 MiB lie free at
// the end of the heap before it is trimmed. Setting them also stops glibc from adjusting them by
// itself.
int main(int count, char** words) {
    // What a page of pictures was read into goes back to the system, which the first page would otherwise
    // end.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    // What one frame after the other takes and leaves stays: to fetch it anew costs more than drawing.
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    try {
        const Options options = Options::Read(count, words);
        // Without a store this is a mere "links" in the working folder, so both uses below ask for
        // a store first.
        const std::filesystem::path inboxPlace = options.store / "links";
        const bool isByLink = !options.link.empty() && !options.store.empty();
        if (isByLink && Engine::LinkInbox::HandOver(inboxPlace, options.link)) return 0;
        using Source = Engine::Clock::Source;
        Engine::Runtime game(
            {options.drive ? Source::Hand : Source::Machine, options.content, options.store});
        const Engine::CrashReport report(game.files.PathOf("crash-report.txt"));
        // Comes before Prepare and the scenes, so that what they draw from these randoms already
        // follows the seed.
        if (options.seed) game.randoms.Seed(*options.seed);
        // Has to happen before the window begins to open, which takes its size from the screen.
        if (options.size) game.screen.Resize(*options.size);

        std::optional<Engine::Window> window;
        std::optional<Engine::Window::Opening> opening;
        if (!options.drive || options.window) opening.emplace("loopride", game.screen.Size());
        auto launcher = options.servers ? Servers(options, game) : nullptr;
        // One of each page that the title shows.
        const bool isTitleFirst = options.scene == "Title" && options.level.empty() && !options.editor;
        if (opening && isTitleFirst) opening->Read({"title/sky", "host/head", "ui/progress-track"});
        Game::Prepare(game);
        Game::GlobalManager::Instance().isDeveloperRun = options.developer || options.drive;
        Game::GameServers servers(std::move(launcher), Game::GameEnvironment::Named(options.environment));
        auto& platform = Game::GamePlatform::Current();
        platform.OpenLink(options.link);
        std::optional<Engine::LinkInbox> inbox;
        if (!options.store.empty()) {
            inbox.emplace(inboxPlace, [&](const std::string& link) {
                platform.OpenLink(link);
                // A link can arrive before the window is there, and a driven game without --window
                // never has one.
                if (window) window->Raise();
            });
        }
        Rivoze::VellocBenchmarking benchmarking(platform, options.showFrames);
        if (options.showFrames) benchmarking.Tools()->PrepareDebugTools();
        // Options::Read sets recordFrames only together with showFrames, so the tools prepared
        // above are these same ones.
        if (options.recordFrames) benchmarking.Tools()->PrepareProfilingTools(game.files.PathOf("frames"));
        std::optional<Workshop> workshop;
        // Driven games count as developer runs above. The code below relies on it: it uses the
        // workshop of a driven game without asking whether there is one.
        if (Game::GlobalManager::Instance().isDeveloperRun) {
            workshop.emplace(servers, benchmarking);
            Game::CheatsHandle::Show(!options.drive);
        }
        // If several are given, the editor wins over the level and the level over the scene:
        // "--editor --level 5" opens the editor.
        if (options.editor) {
            EditorSession::Instance().Begin(options.levels, *options.editor);
            game.EnterScene("LevelEditor");
        } else if (options.level.empty()) {
            game.EnterScene(options.scene);
        } else {
            // Beginning a level takes several frames, and nothing else runs them yet, so they are
            // run here until the task is done.
            const Engine::Task<> beginning = Rivoze::Source::Match3::BeginLevel(options.level);
            while (!beginning.IsDone()) game.RunFrame();
            beginning.Get();
            // Commands find a board that can be played.
            if (options.drive) Engine::Drive(game, workshop->commands).Run("rest");
        }
        if (opening) {
            // The servers are asked meanwhile.
            while (opening->IsUnderWay()) {
                // A driven game only waits. With frames here, the number it has seen before its
                // first command would depend on how fast the window opens.
                if (!options.drive) game.RunFrame();
            }
            window.emplace(std::move(*opening));
        }
        if (options.drive) {
            PlayByCommands(game, workshop->commands);
        } else {
            while (!game.app.IsQuitting()) game.RunFrame();
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
