#pragma once
#include "base/records/chatRecord.h"
#include "engine/scene/node.h"

class chatEmotionBox;
class chatMessageBox;
class chatNormalBox;
class chatPlateBox;

/// One row of the earlier chat list, for any record. What draws each kind is made when it is first needed, and kept.
class chatItemView : public engine::Node, public ChatRow {
public:
    /// `labelSize`: as getLabelSize() gave it when this record was last shown.
    void initWithData(const ChatRecordRef& record, engine::Size labelSize = {});
    /// The size of its words; nothing for what has none.
    engine::Size getLabelSize() const;
    /// How large the row of that record is; the record keeps its row.
    engine::Size measure(const ChatRecordRef& record);
    void forget() { bind(nullptr); }  // the list has no use for it now

    void reInit(bool ignoreUpdateScroll = false) override;
    void updateNetStatus() override;
    void updatePlayStatus() override;
    void updateReadStatus() override;
    void onThemeUpdate() override { show(data(), getLabelSize()); }
    void onNotifyFileDownloaded(const std::string&, int) override {}  // nothing here is downloaded but heads, which come by themselves

private:
    void show(const ChatRecordRef& record, engine::Size labelSize);

    chatNormalBox* chatNormalBoxNode_ = nullptr;
    chatEmotionBox* chatEmotionBoxNode_ = nullptr;
    chatPlateBox *chatDateBoxNode_ = nullptr, *chatSysBoxNode_ = nullptr;
    chatMessageBox* message_ = nullptr;  // of the two, the one that shows the record
};
