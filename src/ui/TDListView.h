#pragma once

#include "framework/view/TDScrollLayer.h"

class TDListItemNode;

// An entry of a list. Subclasses carry what their cells show.
class TDListItemData : public engine::Ref {
public:
    TDListItemData(int index, engine::Size size) : index_(index), size_(size) {}

    virtual TDListItemNode* createItemNode();
    int getIndex() const { return index_; }
    engine::Size getSize() const { return size_; }

private:
    int index_;
    engine::Size size_;
};

// A cell. It shows one entry after another while the list scrolls.
class TDListItemNode : public engine::Node {
public:
    static TDListItemNode* create(TDListItemData* data);

    TDListItemData* getData() const { return data_; }
    void refreshData(TDListItemData* data, bool force);

protected:
    virtual bool initNode();
    virtual void refreshNode() {}  // shows another entry
    virtual void menuItemAction(engine::Ref* sender) {}

private:
    friend class TDListItemData;
    engine::Ptr<TDListItemData> data_;
};

// A list in rows and columns that has cells only for what is in view.
class TDListView : public tandrel2d::TDScrollLayer {
public:
    static TDListView* create(engine::Size view, engine::Size item, float margin);

    void setListView(const engine::Vector<TDListItemData*>& entries, Direction direction);
    void setDirection(Direction direction) override;

protected:
    void containerDidScroll() override { refreshCells(false); }

private:
    bool isHorizontal() const { return getDirection() == kDirectionHorizontal; }
    void createCells();
    int firstInView() const;
    engine::Vec2 placeOf(int index) const;
    void refreshCells(bool force);

    engine::Size item_;
    float margin_ = 0;
    int lanes_ = 1;  // cells side by side across the direction
    int lines_ = 1;  // of cells, with two to spare
    engine::Vector<TDListItemData*> entries_;
    engine::Vector<TDListItemNode*> cells_;
};
