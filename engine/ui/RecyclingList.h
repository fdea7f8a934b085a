#pragma once

#include <map>
#include <vector>

#include "engine/core/Tokens.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

class RecyclingList;

// What a RecyclingList shows: so many cells, each as long as it likes.
class CellSource {
public:
    virtual ~CellSource() = default;
    virtual int GetNumberOfCells(const RecyclingList& list) = 0;
    virtual float GetCellViewSize(const RecyclingList& list, int dataIndex) = 0;
    // Takes a cell with `list.TakeCell(...)` and fills it in. It may refresh the list meanwhile, but not each
    // time, as all cells in sight are asked for anew then.
    virtual SceneObject& GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;
};

// Lets a scroll view show thousands of rows with as many objects as fit its height: what leaves the view
// comes back as the next row. It runs down, or to the right if its scroll view scrolls sideways, and stands
// beside that.
class RecyclingList : public Component {
public:
    static auto Fields() { return Members<&RecyclingList::spacing, &RecyclingList::padding>(); }

    // Between two cells, and around all of them.
    float spacing = 0;
    Insets padding;

    // The source outlives the list, or takes itself away.
    void SetSource(CellSource* newSource);
    // Asks for everything anew and shows the cells from a share of the way: 0 begins, 1 ends the list.
    void Reload(float scrollPositionFactor = 0);
    // Asks for everything anew and stays where it is.
    void Refresh();

    // For the source: a copy of the template that is free, or a new one.
    SceneObject& TakeCell(SceneObject& original);
    template <class T>
    T& TakeCell(const Template<T>& original) {
        return *TakeCell((*original).Object()).template Get<T>();
    }

    // Brings a cell to a share of the view (0: where the view begins, 0.5: its middle), as far as the ends
    // let it.
    void JumpTo(int dataIndex, float viewShare = 0, float seconds = 0, Easing easing = Easing::OutQuad);
    bool IsJumping() const { return isJumping && Scroller().IsScrollingByItself(); }

    int FirstVisible() const { return cells.empty() ? -1 : FirstIn(ViewStart()); }
    // The object that shows a row now; none while it is out of sight.
    SceneObject* CellAt(int dataIndex) const;
    ScrollView& Scroller() const { return *scroller; }

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    struct Cell {
        int index;
        const SceneObject* original;
        SceneObject* object;
    };

    bool IsSideways() const { return scroller->horizontal && !scroller->vertical; }
    float Along(Vec2 size) const { return IsSideways() ? size.x : size.y; }
    float Length() const;
    float ViewLength() const { return Along(scroller->View().Size()); }
    float ViewStart() const;
    int FirstIn(float from) const;
    void Measure();
    void ShowWhatIsSeen();
    void FillView(float from);
    void Place(const Cell& cell) const;
    // All rows may have changed.
    void FreeAll();

    ScrollView* scroller = nullptr;
    CellSource* source = nullptr;
    std::vector<float> starts;  // of every row, and of what follows the last
    std::vector<Cell> cells;    // those in sight, in order
    std::map<const SceneObject*, std::vector<SceneObject*>> spare;
    const SceneObject* taken = nullptr;  // the template of the cell that the source took last
    bool isShowing = false, hasChanged = false, isJumping = false;
    Subscription moved = 0, resized = 0;
};

}  // namespace Engine
