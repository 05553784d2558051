#pragma once

#include <string>
#include <vector>

#include "engine/base/Map.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDTableLayerCell.h"

namespace tandrel2d {

class TDTableLayer;

inline constexpr float kTDTableLayerRowSameHeight = -1;

// Gives a table its rows; implemented by the table's owner, who outlives it.
class TDTableLayerDataSource {
public:
    virtual ~TDTableLayerDataSource() = default;
    virtual unsigned int tableLayerNumberOfRows(TDTableLayer* table) = 0;
    // Asks the table for a used cell first; null leaves the row empty.
    virtual TDTableLayerCell* tableLayerCellForRow(TDTableLayer* table, unsigned int row) = 0;
    // A negative height of row 0 means that all rows have the table's.
    virtual float tableLayerHeightForRow(TDTableLayer*, unsigned int) { return kTDTableLayerRowSameHeight; }
    virtual float tableLayerHeightForFooter() { return 0; }
};

class TDTableLayerDelegate {
public:
    virtual ~TDTableLayerDelegate() = default;
    virtual void tableLayerDidSelectRow(TDTableLayer* table, int row) = 0;
};

// A list that scrolls downwards from row 0. Only rows in view have cells; a few that have left it wait for
// new rows.
class TDTableLayer : public TDScrollLayer {
public:
    // A row's place, measured from the top of the content.
    class TDTableCellRowInfo : public engine::Ref {
    public:
        static TDTableCellRowInfo* create(float start, float end);
        float start = 0, end = 0;
        int row = 0;
    };

    static TDTableLayer* create(engine::Size size, TDTableLayerDataSource* dataSource = nullptr) {
        return engine::create<TDTableLayer>(size, dataSource);
    }
    bool init(engine::Size size) { return init(size, nullptr); }
    bool init(engine::Size size, TDTableLayerDataSource* dataSource);

    void setDataSource(TDTableLayerDataSource* dataSource) { dataSource_ = dataSource; }
    TDTableLayerDataSource* getDataSource() const { return dataSource_; }
    void setDelegate(TDTableLayerDelegate* delegate) { delegate_ = delegate; }
    TDTableLayerDelegate* getDelegate() const { return delegate_; }
    void setRowHeight(float height);
    float getRowHeight() const { return rowHeight_; }

    // Keeps the distance to the top as far as the rows reach. Also at every entry into a scene.
    void reloadData();
    void scrollRowToTop(int row, bool animated);

    // A cell that has left the view, or null.
    TDTableLayerCell* dequeueReusableCellWithIdentifier(const std::string& identifier);
    TDTableLayerCell* cellForRow(int row) const { return cells_.find(row); }
    const engine::Map<int, TDTableLayerCell*>& getVisibleCells() const { return cells_; }  // by row
    engine::Vector<TDTableCellRowInfo*> getVisibleCellRowInfo();                           // top row first

    void onEnter() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void letGo() override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override;

protected:
    void containerDidScroll() override { refreshVisibleCells(false); }
    void refreshVisibleCells(bool reset);

private:
    struct Range {
        int first = 0, last = -1;
        bool contains(int row) const { return row >= first && row <= last; }
        bool operator==(const Range&) const = default;
    };

    bool hasOwnHeights() const { return !rowEnds_.empty(); }
    float topOffset() const;  // with the first row at the top
    float rowStart(int row) const;
    float rowEnd(int row) const;
    Range visibleRows() const;
    void parkCells(const Range& rows, bool all);
    void showRow(int row);
    void releaseTouchedCell();

    float rowHeight_ = 44;
    int rowCount_ = 0;
    TDTableLayerDataSource* dataSource_ = nullptr;
    TDTableLayerDelegate* delegate_ = nullptr;
    std::vector<float> rowEnds_;  // only of rows with heights of their own
    engine::Map<int, TDTableLayerCell*> cells_;
    engine::Vector<TDTableLayerCell*> parked_;
    Range shown_;
    int touchedRow_ = -1;
    bool touchedCellWasSelected_ = false;
};

}  // namespace tandrel2d
