#include "game/level/boosters/BoosterActiveMenu.h"

#include "game/level/boosters/BoosterInfo.h"
#include "game/match3/board/BoardGrid.h"

namespace Rivoze::Source::Match3 {

namespace {

// The board's own shape with its frame: every unbroken row and column of it. They join where they cross.
void AddShape(const BoardGrid& grid, std::vector<Engine::Rect>& windows) {
    constexpr float frame = 0.12f;
    const auto addLines = [&](int lines, int length, auto&& cellAt) {
        for (int line = 0; line < lines; ++line) {
            for (int from = 0, at = 0; at <= length; ++at) {
                const Coord cell = cellAt(line, at);
                if (at < length && !grid.IsOpen(cell.x, cell.y)) continue;
                if (from < at)
                    windows.push_back(grid.AreaOf(cellAt(line, from), cellAt(line, at - 1), frame));
                from = at + 1;
            }
        }
    };
    addLines(grid.Height(), grid.Width(), [](int line, int at) { return Coord{at, line}; });
    addLines(grid.Width(), grid.Height(), [](int line, int at) { return Coord{line, at}; });
}

}  // namespace

void BoosterActiveMenu::Show(BoosterType type, Engine::SceneObject& button, const BoardGrid& grid) {
    Engine::Lit lit;
    lit.things.emplace_back(button);
    AddShape(grid, lit.windows);
    darkness->LookAt(lit);
    const BoosterInfo& info = BoosterInfo::Of(type);
    imageIcon->SetSprite(info.Goods().picture);
    boosterClickedMenuTitle->SetText(std::string(info.Goods().nameKey));
    boosterClickedMenuDesc->SetText(info.descriptionKey);
    shuffleBoosterButton->SetActive(type == BoosterType::Tornado);
    rootObj->Object().SetActive(true);
    rootObj->Play("FlyIn");
}

void BoosterActiveMenu::Hide() {
    shuffleBoosterButton->SetActive(false);
    const bool isShown = rootObj->IsInState("FlyIn") || rootObj->IsInState("Shown");
    if (rootObj->Object().IsActiveSelf() && isShown) rootObj->Play("FlyOut");
}

}  // namespace Rivoze::Source::Match3
