#pragma once
#include "engine/list/virtualList.h"
#include "ui/baseView.h"

/// A list over a table of records. Where all cells look alike, copies of a model are filled anew for what comes into view; others are made
/// for their record:
///     rows_.init<Member>(members, model_, [](engine::Node& cell, const Member& member) { ... }, model_.size());
///     rows_.init<Report>(reports, [](const Report& report) { return report.isWar ? warRow(report) : plainRow(report); }, {600, 90});
/// The list itself takes children, such as a line that says that there is no more. Places count from 0.
class ctGridScroll : public baseView {
public:
    explicit ctGridScroll(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    engine::VirtualList& list() const { return list_; }

    template <class Row>
    void init(std::vector<Row> rows, std::function<engine::Ref<engine::Node>(const Row&)> makeCell, engine::Size cellSize) {
        setCells(cellSize, [makeCell = std::move(makeCell)](engine::Node& place, const void* row) {
            place.removeChildren();
            place.add(makeCell(*static_cast<const Row*>(row)));
        });
        setNewTable(std::move(rows));
    }
    template <class Row>
    void init(std::vector<Row> rows, engine::Node& model, std::function<void(engine::Node&, const Row&)> fillCell, engine::Size cellSize) {
        setCells(cellSize, [model = engine::Ref(&model), fillCell = std::move(fillCell)](engine::Node& place, const void* row) {
            if (place.children().empty()) place.add(model->clone()).setVisible(true);
            fillCell(*place.children().front(), *static_cast<const Row*>(row));
        });
        setNewTable(std::move(rows));
    }
    /// Other records of the same kind. What is in view stays there.
    template <class Row>
    void setNewTable(std::vector<Row> rows) {
        const auto held = std::make_shared<const std::vector<Row>>(std::move(rows));
        show(int(held->size()), [held](int index) -> const void* { return &(*held)[size_t(index)]; });
    }
    /// The cells come in one after the other.
    void begin2Run() { list_.refresh(engine::ScrollView::Hold::Start, true); }

    void ctJumpTo(int index) { list_.showItem(index); }
    /// To the first record that the rule fits.
    template <class Row>
    void ctJumpToByRule(const std::function<bool(const Row&)>& rule) {
        for (int index = 0; index < count_; ++index)
            if (rule(*static_cast<const Row*>(row_(index)))) return ctJumpTo(index);
    }

    enum class Event { Scrolling, BounceTop, BounceBottom };
    void addEventListener(engine::Fn<ctGridScroll&, Event> listener) { listener_ = std::move(listener); }

private:
    /// `fillPlace` puts a cell with that record into the place, which may hold one that went out of view.
    void setCells(engine::Size size, engine::Fn<engine::Node&, const void*> fillPlace);
    void show(int count, std::function<const void*(int)> row);
    engine::VirtualList& list_;
    int count_ = 0;
    std::function<const void*(int)> row_;
    engine::Fn<ctGridScroll&, Event> listener_;
};
