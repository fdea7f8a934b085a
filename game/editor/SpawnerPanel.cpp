#include "game/editor/SpawnerPanel.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Format.h"
#include "game/editor/SpawnerItems.h"

namespace Rivoze::Source::Match3 {
namespace {

constexpr int queueLength = 6;

BrushType TypeOf(const LevelSpawnerItem& item) {
    return item.type == LevelSpawnerItem::Candy     ? BrushType::Candy
           : item.type == LevelSpawnerItem::Powerup ? BrushType::Powerup
                                                    : BrushType::MovingGoal;
}

// None for what can't fall.
std::optional<LevelSpawnerItem> ItemFor(const Brush& brush) {
    LevelSpawnerItem item;
    item.detail = brush.detail;
    item.hp = brush.health;
    switch (brush.type) {
        case BrushType::Candy: item.type = LevelSpawnerItem::Candy; return item;
        case BrushType::Powerup: item.type = LevelSpawnerItem::Powerup; return item;
        case BrushType::MovingGoal: item.type = LevelSpawnerItem::MovingGoal; return item;
        default: return std::nullopt;
    }
}

std::shared_ptr<LevelTile> PieceFor(const LevelSpawnerItem& item) {
    const auto make = [&]<class Tile>(std::shared_ptr<Tile> tile) -> std::shared_ptr<LevelTile> {
        tile->type = static_cast<decltype(tile->type)>(item.detail);
        tile->startHP = item.hp;
        return tile;
    };
    if (item.type == LevelSpawnerItem::Candy) return make(std::make_shared<CandyTile>());
    if (item.type == LevelSpawnerItem::Powerup) return make(std::make_shared<PowerupTile>());
    return make(std::make_shared<MovingGoalLevelTile>());
}

Engine::Name PictureOf(const std::vector<PalettePage>& palette, const LevelTile& piece) {
    const PaletteEntry* entry = nullptr;
    const auto look = [&](BrushType type, auto kind) {
        entry = FindEntry(palette, type, static_cast<int>(kind));
    };
    if (const auto* candy = dynamic_cast<const CandyTile*>(&piece)) look(BrushType::Candy, candy->type);
    if (const auto* powerup = dynamic_cast<const PowerupTile*>(&piece))
        look(BrushType::Powerup, powerup->type);
    if (const auto* goal = dynamic_cast<const MovingGoalLevelTile*>(&piece))
        look(BrushType::MovingGoal, goal->type);
    return entry ? entry->picture : Engine::Name();
}

constexpr const char* chooseFirst = "Only sweets, specials and moving things fall: choose one on the left";

}  // namespace

template <class Edit>
void SpawnerPanel::Change(Edit edit) {
    EditorSession& session = EditorSession::Instance();
    if (!session.Spawner()) return;
    session.Change([&](Level& level) { edit(*level.spawners[session.SpawnerCell()]); });
}

void SpawnerPanel::FirstFrame() {
    EditorSession& session = EditorSession::Instance();
    const Engine::Handle<SpawnerPanel> self(this);
    session.changed.Subscribe(self, [this] { Refresh(); });
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->amount->SetLimits(0, 100);
        rows[i]->amount->changed.Subscribe(self, [this, i](int percent) {
            Change([&](LevelSpawner& spawner) {
                SpawnerItems::SetChance(spawner, i, static_cast<float>(percent) / 100);
            });
            Refresh();
        });
        const auto change = [this, i](int LevelSpawnerItem::*field) {
            return [this, i, field](int value) {
                // Without a limit there is none to count to.
                const int wanted = field == &LevelSpawnerItem::max && value == 0 ? -1 : value;
                Change([&](LevelSpawner& spawner) { spawner.items[i].*field = wanted; });
            };
        };
        rows[i]->details[0]->changed.Subscribe(self, change(&LevelSpawnerItem::hp));
        rows[i]->details[1]->changed.Subscribe(self, change(&LevelSpawnerItem::max));
        rows[i]->remove->onClick.AddListener(
            self, [this, i] { Change([&](LevelSpawner& spawner) { SpawnerItems::Remove(spawner, i); }); });
    }
    queue->pressed.Subscribe(self, [this](int at) { SetInQueue(static_cast<std::size_t>(at)); });
    Refresh();
}

void SpawnerPanel::Add() {
    EditorSession& session = EditorSession::Instance();
    const auto item = ItemFor(session.brush);
    if (!item) return session.said(chooseFirst);
    if (session.Spawner() && session.Spawner()->items.size() >= rows.size())
        return session.said("There is no room for more kinds");
    Change([&](LevelSpawner& spawner) { SpawnerItems::Add(spawner, *item); });
}

void SpawnerPanel::SetInQueue(std::size_t at) {
    EditorSession& session = EditorSession::Instance();
    const auto item = ItemFor(session.brush);
    const LevelSpawner* spawner = session.Spawner();
    if (!spawner) return;
    const auto& palette = session.palette;
    // What is there already goes when it is touched again.
    if (at < spawner->queue.size() &&
        (!item || PictureOf(palette, *spawner->queue[at]) == PictureOf(palette, *PieceFor(*item))))
        return Change([&](LevelSpawner& changed) {
            changed.queue.erase(changed.queue.begin() + static_cast<int>(at));
        });
    if (!item) return session.said(chooseFirst);
    Change([&](LevelSpawner& changed) {
        if (at >= changed.queue.size()) {
            changed.queue.push_back(PieceFor(*item));
        } else {
            changed.queue[at] = PieceFor(*item);
        }
    });
}

void SpawnerPanel::GiveToAll() {
    EditorSession& session = EditorSession::Instance();
    if (!session.Spawner()) return;
    const LevelSpawner like = *session.Spawner();
    session.Change([&](Level& level) {
        for (auto& spawner : level.spawners) {
            if (spawner) spawner = LevelSpawner(spawner->x, spawner->y, like);
        }
    });
}

void SpawnerPanel::Remove() {
    EditorSession& session = EditorSession::Instance();
    if (session.Spawner())
        session.Change([&](Level& level) { level.spawners[session.SpawnerCell()].reset(); });
}

void SpawnerPanel::Refresh() {
    const EditorSession& session = EditorSession::Instance();
    const LevelSpawner* spawner = session.Spawner();
    content->SetActive(spawner);
    hint->SetActive(!spawner);
    place->SetText(spawner ? Engine::Format("column {0}, row {1}", spawner->x + 1, spawner->y + 1) : "");
    if (!spawner) return;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (i >= spawner->items.size()) {
            rows[i]->Hide();
            continue;
        }
        const LevelSpawnerItem& item = spawner->items[i];
        const PaletteEntry* entry = FindEntry(session.palette, TypeOf(item), item.detail);
        rows[i]->Show(entry ? entry->picture : Engine::Name(), entry ? entry->ForPeople() : "",
                      static_cast<int>(std::lround(item.chance * 100)));
        rows[i]->details[0]->Show(item.hp);
        rows[i]->details[1]->Show(std::max(item.max, 0));
    }
    std::vector<Choices::Offer> offers;
    for (std::size_t i = 0; i < queueLength; ++i) {
        const std::string number = std::to_string(i + 1);
        const bool isTaken = i < spawner->queue.size();
        offers.push_back({"Queue" + number,
                          isTaken ? PictureOf(session.palette, *spawner->queue[i]) : Engine::Name(),
                          isTaken ? "" : number});
    }
    queue->Show(offers);
    queue->Mark(-1);
}

}  // namespace Rivoze::Source::Match3
