#pragma once
#include "base/records/arena.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The report of a fight in the arena: who met whom, with which heroes, and how each side's soldiers fared.
class mailItemDetailView : public basePanel {
public:
    mailItemDetailView();
    /// `key`: by which the mail would be known; a report from the arena is no mail.
    void initWithData(const MailFightReport& report, std::string_view key);
    void hideRightAndLeftBtn();                       // it stands in no row of mails
    void open(const engine::Value& record) override;  // an example

private:
    void showSide(engine::Node& place, const std::string& name, const FightReport::Side& side, bool hasWon);
    void fillRow(engine::Node& row, size_t index) const;
    void share();

    MailFightReport report_;
    engine::VirtualList& list_;
    engine::Button& share_ = child<engine::Button>("Button_share");
};
