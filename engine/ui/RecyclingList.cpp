/*
 * Keeps objects for the rows in view and hands them on from row to row. Measure asks the source
 * for all lengths and turns them into starts. ShowWhatIsSeen compares these with the scroll
 * position, and FillView frees the cells that left and asks the source for the missing ones, which
 * takes its objects from TakeCell. Scrolling needs just this second half; Reload, Refresh and a
 * resized view measure first, and that frees all cells, since their indices belong to the old
 * starts.
 */
#include "engine/ui/RecyclingList.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace Engine {

void RecyclingList::WhenCreated() {
    scroller = Get<ScrollView>();
    if (!scroller || !scroller->content)
        throw std::logic_error("A recycling list needs a scroll view with content");
}

void RecyclingList::WhenEnabled() {
    moved = scroller->onValueChanged.Subscribe([this](Vec2) { ShowWhatIsSeen(); });
    // Cells in sight keep the place they once got, so a new view size needs them all freed and
    // placed again.
    resized = scroller->View().resized.Subscribe([this] { Refresh(); });
    ShowWhatIsSeen();
}

void RecyclingList::WhenDisabled() {
    scroller->onValueChanged.Unsubscribe(moved);
    scroller->View().resized.Unsubscribe(resized);
}

void RecyclingList::SetSource(CellSource* newSource) {
    source = newSource;
    if (source) return Reload();
    FreeAll();
    starts.clear();
}

void RecyclingList::Reload(float scrollPositionFactor) {
    Measure();
    const float factor = Clamp01(scrollPositionFactor);
    scroller->SetNormalizedPosition({factor, 1 - factor});
    // A scroller that didn't have to move raises no event, so the cells freed by Measure are asked
    // for here.
    ShowWhatIsSeen();
}

void RecyclingList::Refresh() {
    if (!source) return;
    Measure();
    ShowWhatIsSeen();
}

// --- Where the rows are

void RecyclingList::Measure() {
    const int count = source->GetNumberOfCells(*this);
    float at = IsSideways() ? padding.left : padding.top;
    // Padding 10, lengths 100 and 50 and spacing 5 give 10, 115 and 170: one start more than there
    // are rows, so that the last row's length can be told like the others'.
    starts.assign(1, at);
    for (int i = 0; i < count; ++i) starts.push_back(at += source->GetCellViewSize(*this, i) + spacing);

    UiRect& content = *scroller->content;
    // It grows away from where the list begins.
    if (IsSideways()) {
        content.SetPivot({0, 0.5f});
        content.SetAnchors({0, 0}, {0, 1});
        content.SetWidth(Length());
    } else {
        content.SetPivot({0.5f, 1});
        content.SetAnchors({0, 1}, {1, 1});
        content.SetHeight(Length());
    }
    FreeAll();
}

float RecyclingList::Length() const {
    const float end = starts.size() > 1 ? starts.back() - spacing : starts.back();
    return end + (IsSideways() ? padding.right : padding.bottom);
}

float RecyclingList::ViewStart() const {
    const Vec2 shown = scroller->NormalizedPosition(), hidden = scroller->HiddenSize();
    // Shares of y count from the bottom: at 0.75 with 800 hidden, the view begins 200 below the
    // top.
    return IsSideways() ? shown.x * hidden.x : (1 - shown.y) * hidden.y;
}

int RecyclingList::FirstIn(float from) const {
    // Finds the last start that isn't beyond from: among 10, 115 and 170, 120 gives row 1. Before
    // the first row it is 0, behind the last one the last row.
    const auto after = std::ranges::upper_bound(starts, from);
    const auto index = static_cast<int>(after - starts.begin()) - 1;
    return std::max(0, std::min(index, static_cast<int>(starts.size()) - 2));
}

// --- What shows them

void RecyclingList::ShowWhatIsSeen() {
    // Scrolling or refreshing from within GetCellView comes back here. The inner call ends at
    // once, and the loop below sees the change.
    if (!source || std::exchange(isShowing, true)) return;
    // However it ends: a source may throw.
    const Token showing(this, [this](const void*) {
        // Most that went came back as others, and were never out of play.
        for (const auto& [original, objects] : spare) {
            for (SceneObject* object : objects) {
                if (object->IsActiveSelf()) object->SetActive(false);
            }
        }
        isShowing = false;
    });
    // Filling in a cell may scroll the list or change it.
    float from;
    do {
        from = ViewStart();
        FillView(from);
    } while (source && (hasChanged || ViewStart() != from));
}

void RecyclingList::FillView(float from) {
    hasChanged = false;
    const float to = from + ViewLength();
    const int first = FirstIn(from);
    int end = first;
    while (end < static_cast<int>(starts.size()) - 1 && starts[end] < to) ++end;

    std::erase_if(cells, [&](const Cell& cell) {
        const bool isSeen = cell.index >= first && cell.index < end;
        if (!isSeen) spare[cell.original].push_back(cell.object);
        return !isSeen;
    });
    for (int i = first; i < end; ++i) {
        if (CellAt(i)) continue;
        SceneObject& object = source->GetCellView(*this, i, i);
        // The rows were measured anew or the source is gone, so i and end no longer hold. The
        // object is still in spare for the next round.
        if (hasChanged) return;
        // TakeCell sets taken, so the source has to return the object it took last.
        std::erase(spare[taken], &object);
        // Keeps cells sorted by index, which the search in CellAt relies on.
        const auto place = std::ranges::lower_bound(cells, i, {}, &Cell::index);
        Place(*cells.insert(place, {i, taken, &object}));
    }
}

SceneObject& RecyclingList::TakeCell(SceneObject& original) {
    taken = &original;
    // It stays spare until it is filled in.
    std::vector<SceneObject*>& free = spare[&original];
    if (free.empty()) free.push_back(&World::Current().Copy(original, &scroller->content->Object()));
    SceneObject& object = *free.back();
    object.SetActive(true);
    return object;
}

void RecyclingList::FreeAll() {
    for (const Cell& cell : cells) spare[cell.original].push_back(cell.object);
    cells.clear();
    hasChanged = true;
}

void RecyclingList::Place(const Cell& cell) const {
    UiRect& rect = *UiRect::Of(*cell.object);
    const float start = starts[cell.index], length = starts[cell.index + 1] - spacing - start;
    if (IsSideways()) {
        rect.SetPivot({0, 0.5f});
        rect.SetAnchors({0, 0}, {0, 1});
        rect.SetSize({length, scroller->content->Size().y - padding.Size().y});
        rect.SetAnchoredPosition({start, (padding.bottom - padding.top) / 2});
    } else {
        rect.SetPivot({0.5f, 1});
        rect.SetAnchors({0, 1}, {1, 1});
        rect.SetSize({scroller->content->Size().x - padding.Size().x, length});
        // With 20 on the left and 10 on the right, the middle of the row shifts 5 to the right.
        // Down is negative.
        rect.SetAnchoredPosition({(padding.left - padding.right) / 2, -start});
    }
}

SceneObject* RecyclingList::CellAt(int dataIndex) const {
    const auto cell = std::ranges::lower_bound(cells, dataIndex, {}, &Cell::index);
    return cell != cells.end() && cell->index == dataIndex ? cell->object : nullptr;
}

void RecyclingList::JumpTo(int dataIndex, float viewShare, float seconds, Easing easing) {
    if (starts.size() < 2) return;
    const int index = std::clamp(dataIndex, 0, static_cast<int>(starts.size()) - 2);
    const float length = starts[index + 1] - spacing - starts[index];
    // For a row of 100 at 1000, a view of 400 and a viewShare of 0.5, the view should begin at
    // 850: half the way if 1700 are hidden.
    const float from = starts[index] - (ViewLength() - length) * viewShare,
                hidden = Along(scroller->HiddenSize());
    const float share = hidden > 0 ? Clamp01(from / hidden) : 0;
    const Vec2 goal = IsSideways() ? Vec2{share, scroller->NormalizedPosition().y}
                                   : Vec2{scroller->NormalizedPosition().x, 1 - share};
    isJumping = seconds > 0;
    if (!isJumping) return scroller->SetNormalizedPosition(goal);
    scroller->ScrollTo(goal, seconds, easing);
}

}  // namespace Engine
