/*
 * Shows the level's goals in rows and lets the rows change them. A row and its goal have the same
 * index: the callbacks edit through EditorSession::Change, whose `changed` calls Refresh, and
 * Refresh fills the rows anew and hides those beyond the last goal. Add starts from the brush
 * instead: GoalFor makes the goal, and CountOnBoard finds its amount.
 */
#include "game/editor/GoalsPanel.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {
namespace {

// What on the palette a goal asks for; none for one that asks for something else.
const PaletteEntry* Wanted(const std::vector<PalettePage>& palette, const Goal& goal) {
    const auto find = [&](BrushType type, auto kind) {
        return FindEntry(palette, type, static_cast<int>(kind));
    };
    if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(&goal))
        return find(BrushType::Candy, candy->candyType);
    if (const auto* element = dynamic_cast<const CollectElementGoal*>(&goal))
        return find(BrushType::Element, element->elementType);
    if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(&goal))
        return find(BrushType::SpecialBlock, block->specialBlockType);
    if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(&goal))
        return find(BrushType::MovingGoal, moving->movingGoalType);
    return nullptr;
}

// Makes a goal of the class that the member belongs to and sets that member:
// &CollectCandyGoal::candyType makes a CollectCandyGoal. The plain number is cast to the member's
// own type, so `detail` has to be a value of it.
template <class Kind>
std::shared_ptr<AmountGoal> New(auto Kind::*what, int detail) {
    auto goal = std::make_shared<Kind>();
    (*goal).*what = static_cast<std::remove_reference_t<decltype((*goal).*what)>>(detail);
    return goal;
}

// None for what can't be collected.
std::shared_ptr<AmountGoal> GoalFor(const Brush& brush) {
    if (brush.type == BrushType::SpecialBlock) {
        // Some are only there for what they let out.
        const SpecialBlock& block = OriginalOf(brush.Is<SpecialBlockType>());
        // Has to come before the switch, which would ask for the block itself.
        if (block.content && block.isLasting)
            return New(&CollectMovingGoal::movingGoalType, static_cast<int>(*block.content));
    }
    const bool isAnything = brush.type == BrushType::Candy && brush.Is<CandyType>() == CandyType::RandomCandy;
    if (isAnything || brush.IsElement(ElementType::None)) return nullptr;
    switch (brush.type) {
        case BrushType::Candy: return New(&CollectCandyGoal::candyType, brush.detail);
        case BrushType::Element: return New(&CollectElementGoal::elementType, brush.detail);
        case BrushType::SpecialBlock: return New(&CollectSpecialBlockGoal::specialBlockType, brush.detail);
        case BrushType::MovingGoal: return New(&CollectMovingGoal::movingGoalType, brush.detail);
        // Powerups and the brushes for spawners and the floor end here.
        default: return nullptr;
    }
}

// How many of them a level begins with.
int CountOnBoard(const Level& level, const Brush& brush) {
    int count = 0;
    // The records counted so far. A piece on several cells is the same record in each of them and
    // counts once: a block on four cells adds 1.
    std::vector<const void*> seen;
    const auto add = [&](const void* record, bool isWanted) {
        if (!isWanted || std::ranges::count(seen, record) > 0) return;
        seen.push_back(record);
        ++count;
    };
    for (const auto& tile : level.tiles) {
        if (const auto* block = dynamic_cast<const SpecialBlockTile*>(tile.get()))
            add(block, brush.IsBlock(block->type));
        if (const auto* goal = dynamic_cast<const MovingGoalLevelTile*>(tile.get()))
            add(goal, brush.type == BrushType::MovingGoal && brush.Is<MovingGoalType>() == goal->type);
        // Candies are in none of these tests, so for them Add takes its usual amount.
        if (!tile || !tile->elements) continue;
        for (const auto& element : *tile->elements) {
            // Cells share nothing but parcels, even where one block stands in all of them.
            const auto* parcel = dynamic_cast<const LevelElementMulti*>(element.get());
            // The address of the cell's own pointer differs from cell to cell, so an ordinary
            // element on four cells counts four times, while a parcel over four cells has one
            // address and counts once.
            add(parcel ? static_cast<const void*>(parcel) : &tile, brush.IsElement(element->elementType));
        }
    }
    return count;
}

}  // namespace

void GoalsPanel::FirstFrame() {
    EditorSession& session = EditorSession::Instance();
    const Engine::Handle<GoalsPanel> self(this);
    session.changed.Subscribe(self, [this] { Refresh(); });
    add->onClick.AddListener(self, [this] { Add(); });
    // The callbacks outlive many changes of the level, so they keep the index and look the goal up
    // anew each time.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->amount->changed.Subscribe(self, [&session, i](int amount) {
            session.Change([&](Level& level) {
                if (auto* goal = dynamic_cast<AmountGoal*>(level.goals[i].get())) goal->amount = amount;
            });
        });
        rows[i]->details[0]->changed.Subscribe(self, [&session, i](int priority) {
            session.Change([&](Level& level) { level.goals[i]->priority = priority; });
        });
        rows[i]->remove->onClick.AddListener(self, [&session, i] {
            // A level without goals would be won at once.
            if (session.level.Get().goals.size() < 2) return session.said("A level needs a goal");
            // The goals behind it move up a row: with three goals, removing row 0 leaves the
            // former rows 1 and 2 in rows 0 and 1.
            session.Change(
                [&](Level& level) { level.goals.erase(level.goals.begin() + static_cast<int>(i)); });
        });
    }
    Refresh();
}

void GoalsPanel::Add() {
    EditorSession& session = EditorSession::Instance();
    const Level& level = session.level.Get();
    if (level.goals.size() >= rows.size()) return session.said("There is no room for more goals");
    const auto goal = GoalFor(session.brush);
    if (!goal) return session.said("Choose on the left what is to be collected");
    const auto isSame = [&](const auto& other) { return other->Kind() == goal->Kind(); };
    if (std::ranges::any_of(level.goals, isSame)) return session.said("The level asks for that already");
    constexpr int usual = 20;
    const int onBoard = CountOnBoard(level, session.brush);
    // With 12 of them on the board the goal asks for 12, with none for 20.
    goal->amount = onBoard > 0 ? onBoard : usual;
    session.Change([&](Level& changed) { changed.goals.push_back(goal); });
}

void GoalsPanel::Refresh() {
    const EditorSession& session = EditorSession::Instance();
    const auto& goals = session.level.Get().goals;
    count->SetText(Engine::Format("{0} of {1}", goals.size(), rows.size()));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (i >= goals.size()) {
            rows[i]->Hide();
            continue;
        }
        const PaletteEntry* entry = Wanted(session.palette, *goals[i]);
        const auto* counted = dynamic_cast<const AmountGoal*>(goals[i].get());
        // A goal for something that isn't on the palette has no picture and describes itself; one
        // without an amount shows 1.
        rows[i]->Show(entry ? entry->picture : Engine::Name(),
                      entry ? entry->ForPeople() : goals[i]->ToString(), counted ? counted->amount : 1);
        rows[i]->details[0]->Show(goals[i]->priority);
    }
}

}  // namespace Rivoze::Source::Match3
