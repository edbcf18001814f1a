#pragma once

#include <any>
#include <utility>
#include <vector>

#include "framework/core/behaviour/obj_pool.h"

namespace Pellam {

// What a list asks that keeps views only for its visible cells.
class IScrollRectDataProvider {
public:
    // Each record with the pool that makes its view.
    using Data = std::vector<std::pair<std::any, ObjPool*>>;

    virtual ~IScrollRectDataProvider() = default;
    virtual void SetData(Data data) = 0;
    virtual std::any GetData(int position) const = 0;
    virtual Node* GetObject(int position) = 0;
    virtual void ReturnObject(Node& go) = 0;
    virtual int GetLastIndex() const = 0;
    virtual int GetTotalCount() const = 0;
};

// A component of a cell that wants to know when the cell goes back.
class IScrollCell {
public:
    virtual ~IScrollCell() = default;
    virtual void ScrollCellReturn() = 0;
};

// Positions beyond the ends mean the first and the last record.
class LoopScrollDataProvider final : public IScrollRectDataProvider {
public:
    void SetData(Data data) override { _Data = std::move(data); }
    int GetTotalCount() const override { return static_cast<int>(_Data.size()); }
    int GetLastIndex() const override { return _LastIndex >= 0 ? _LastIndex : GetTotalCount() - 1; }
    std::any GetData(int position) const override {
        return _Data.empty() ? std::any() : _Data[Clamped(position)].first;
    }
    Node* GetObject(int position) override {
        _LastIndex = position;
        return _Data.empty() ? nullptr : &_Data[Clamped(position)].second->GetObject();
    }
    void ReturnObject(Node& go) override {
        for (IScrollCell* cell : go.GetAll<IScrollCell>()) cell->ScrollCellReturn();
        ObjPool::BackToPool(go);
    }

private:
    size_t Clamped(int position) const { return std::clamp(position, 0, GetTotalCount() - 1); }

    Data _Data;
    int _LastIndex = -1;
};

// A cell's place in a grid.
struct Index {
    int row = 0, col = 0;

    std::string ToString() const { return Fmt("Index = ({0}, {1})", row, col); }
    friend bool operator==(Index, Index) = default;
    friend Index operator+(Index a, Index b) { return {a.row + b.row, a.col + b.col}; }
    friend Index operator-(Index a, Index b) { return {a.row - b.row, a.col - b.col}; }
};

}  // namespace Pellam
