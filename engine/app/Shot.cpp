#include "engine/app/Shot.h"

#include <cstdio>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/draw/Stage.h"
#include "engine/drive/Drive.h"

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
    screen.Resize(sizeBefore, safeAreaBefore);
    return GlRenderer::Current().DrawPicture(list);
}

void Shot::AddTo(Drive& drive) {
    drive.Add("shot", [this](const Drive::Words& words) {
        Vec2 size = Screen::reference;
        if (words.Count() > 1) {
            int width = 0, height = 0;
            char rest = 0;
            const bool isSize = std::sscanf(words.Text(1).c_str(), "%dx%d%c", &width, &height, &rest) == 2;
            if (!isSize || width < 1 || height < 1 || width > 8192 || height > 8192)
                throw std::invalid_argument("a size looks like this: 1080x1920");
            size = {static_cast<float>(width), static_cast<float>(height)};
        }
        const Result<> written = Take(size).WritePng(words.Text(0));
        if (!written) throw std::runtime_error(Describe(written.error()));
        return Json{{"ok", true}};
    });
}

}  // namespace Engine
