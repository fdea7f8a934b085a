/*
 * Draws the stage into a picture of the wanted size, on the game's renderer or on a hidden one
 * that is made when first needed and kept.
 */
#include "engine/app/Shot.h"

#include <stdexcept>

#include "engine/draw/Stage.h"
#include "engine/drive/Commands.h"

namespace Engine {

Picture Shot::Take(Vec2 size) {
    if (!GlRenderer::Exists()) unseen = std::make_unique<Unseen>();

    Screen& screen = Screen::Current();
    const Vec2 sizeBefore = screen.Size();
    const Rect safeAreaBefore = screen.SafeArea();
    screen.Resize(size);
    DrawList list;
    list.Begin(size);
    Stage::Current().Draw(list);
    // The list already holds all that is drawn, so the screen gets its size and safe area back
    // before rendering.
    screen.Resize(sizeBefore, safeAreaBefore);
    return GlRenderer::Current().DrawPicture(list);
}

void Shot::AddTo(Commands& commands) {
    commands.Add("shot FILE [WIDTHxHEIGHT]", "draws what can be seen now to a PNG",
                 [this](const Words& words) {
                     // The command's own name isn't counted: word 0 is the file and word 1 the
                     // size.
                     const Vec2 size = words.Count() > 1 ? words.Size(1) : Screen::Current().Size();
                     const Result<> written = Take(size).WritePng(words.Text(0));
                     if (!written) throw std::runtime_error(Describe(written.error()));
                 });
}

}  // namespace Engine
