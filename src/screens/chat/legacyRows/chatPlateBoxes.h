#pragma once
#include "base/records/chatRecord.h"
#include "engine/widget/widgets.h"

/// A text on a plate in the middle of an earlier row.
class chatPlateBox : public engine::Node {
public:
    virtual void initWithData(const ChatRecord& record) = 0;

protected:
    chatPlateBox();
    /// A plate of that size in a row of that height, its middle so far above the row's foot.
    void layOut(engine::Size plate, float height, float middle);
    engine::Text& text_;

private:
    engine::Image& plate_;
};

/// The day of the messages below it.
class chatDateBox : public chatPlateBox {
public:
    chatDateBox();
    void initWithData(const ChatRecord& record) override { text_.setText(record.content); }
};

/// What happened to a room.
class chatSystemInfoBox : public chatPlateBox {
public:
    void initWithData(const ChatRecord& record) override;
};
