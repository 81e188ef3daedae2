/*
 * Lets an officer type new titles for the alliance's ranks and sends the accepted ones in a single
 * request. A row judges its own field when typing ends, keeps the verdict and calls the handle the
 * node gave it; the node then looks through its rows again to decide whether the button can be
 * pressed. When the answer comes, the node clears the rows whose title was taken and works the
 * button out anew. The old title is not touched by typing: it is read from the alliance's state at
 * the start and again after a settings success.
 */
#include "screens/alliance/members/allianceMemberListSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/panels/asking.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

/// A rank's title, and the field for a new one, which is judged when the typing ends.
class changeAllianceRankTitleSingle : public baseView {
public:
    explicit changeAllianceRankTitleSingle(engine::Body body = "changeAllianceRankTitleSingle");
    void initData(int rank);
    // Has to be set before the field can report an event, because judge() calls it without a
    // check. The node does so in its constructor.
    void setHandle(engine::Fn<> judged) { judged_ = std::move(judged); }
    bool isRefused() const { return isRefused_; }
    /// The new title, if there is an accepted one.
    const std::optional<std::string>& getRankTitle() const { return nowTitle_; }
    // Does not call the handle. Whoever clears a row from outside must bring the button up to date
    // afterwards, as the node does once an answer has come.
    void clear();
    void onMessageListener() override;

private:
    void updateOldTitle();
    void OnInputName(engine::EditBox::Event event);
    void judge();

    int rankID_ = gAllianceRank::R0;
    std::optional<std::string> nowTitle_;
    // Never true together with a value in nowTitle_: a title is either accepted and kept, or
    // refused and dropped. Both are empty when there is nothing to judge.
    bool isRefused_ = false;
    engine::Fn<> judged_;
    engine::Text& old_ = child<engine::Text>("Text_old");
    engine::EditBox& field_ = child<engine::EditBox>("TextField_new");
    engine::Image& mark_ = child<engine::Image>("Sprite_err");
};

/// The setting of what the alliance calls its ranks. All new titles are sent together.
class changeAllianceRankTitleNode : public baseView {
public:
    explicit changeAllianceRankTitleNode(engine::Body body = "changeAllianceRankTitleNode");

private:
    void updateBtnType();
    void btnClickCallBack();

    std::map<int, changeAllianceRankTitleSingle*> rows_;  // by rank
    Asking new_;
    engine::Button& change_ = child<engine::Button>("Button_change");
};

REGISTER_VIEW(changeAllianceRankTitleSingle)
REGISTER_VIEW(changeAllianceRankTitleNode)

changeAllianceRankTitleSingle::changeAllianceRankTitleSingle(engine::Body body)
    : baseView(furnished(std::move(body), "changeAllianceRankTitleSingle")) {
    field_.onEvent([this](engine::EditBox::Event event) { OnInputName(event); });
}

void changeAllianceRankTitleSingle::initData(int rank) {
    rankID_ = rank;
    child<engine::Image>("Image_lv").setFrame(allianceDesRead::getIcon(rank));
    updateOldTitle();
}

void changeAllianceRankTitleSingle::clear() {
    field_.setText({});
    mark_.setVisible(false);
    nowTitle_.reset();
    isRefused_ = false;
}

void changeAllianceRankTitleSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS>(this, [this](auto&) { updateOldTitle(); });
}

void changeAllianceRankTitleSingle::updateOldTitle() { old_.setText(titleOfRank(rankID_, VeskDGetCtrl<allianceMgr>().getOwnAid())); }

void changeAllianceRankTitleSingle::OnInputName(engine::EditBox::Event event) {
    // Return and Ended may both come for one piece of typing. Judging twice does no harm, since
    // the verdict depends on the text alone.
    if (event == engine::EditBox::Event::Return || event == engine::EditBox::Event::Ended) judge();
}

/// Without a new one the rank keeps its title.
void changeAllianceRankTitleSingle::judge() {
    if (field_.text().empty()) {
        clear();
        return judged_();
    }
    // The verdict comes first, as the title and the mark both follow from it. A refused text stays
    // in the field to be corrected, but getRankTitle() gives nothing for it.
    isRefused_ = !allianceSetting::isRankNameAllowed(field_.text());
    nowTitle_ = isRefused_ ? std::nullopt : std::optional(field_.text());
    mark_.setVisible(true);
    mark_.setFrame(isRefused_ ? "icon_no.png" : "icon_g.png");
    judged_();
}

changeAllianceRankTitleNode::changeAllianceRankTitleNode(engine::Body body)
    : baseView(furnished(std::move(body), "changeAllianceRankTitleNode")) {
    // Both ends are included, and the rank is also the suffix of the row's widget name, so the
    // layout needs one such widget for each rank in this range. R0 gets no row.
    for (int rank = gAllianceRank::R1; rank <= gAllianceRank::OFFICIAL; ++rank) {
        auto& row = widget<changeAllianceRankTitleSingle>("CCS_changeAllianceRankTitleSingle_" + std::to_string(rank));
        row.initData(rank);
        row.setHandle([this] { updateBtnType(); });
        rows_[rank] = &row;
    }
    setUsable(change_, false);
    onPress(change_, [this] { btnClickCallBack(); });
}

void changeAllianceRankTitleNode::updateBtnType() {
    const bool hasNew = std::ranges::any_of(rows_, [](const auto& row) { return row.second->getRankTitle().has_value(); });
    const bool hasRefused = std::ranges::any_of(rows_, [](const auto& row) { return row.second->isRefused(); });
    // One refused row holds back the accepted ones too, so a request never leaves out a title that
    // the officer still sees marked as wrong.
    setUsable(change_, !new_.isOpen() && hasNew && !hasRefused);
}

void changeAllianceRankTitleNode::btnClickCallBack() {
    // A copy, taken at the press. The request and its answer both work with it, whatever is typed
    // in between.
    std::map<int, std::string> titles;
    for (const auto& [rank, row] : rows_)
        if (const auto& title = row->getRankTitle()) titles[rank] = *title;
    setUsable(change_, false);
    new_.ask([titles] { VeskDGetCtrl<allianceSetting>().reqModifyRankName(titles); },
             [this, titles](bool accepted) {
                 // A refusal clears nothing, so the titles can be sent again. A row that now holds
                 // another title, or none, does not equal the one sent and is passed over.
                 for (const auto& [rank, title] : titles)  // what he has typed meanwhile stays
                     if (accepted && rows_.at(rank)->getRankTitle() == title) rows_.at(rank)->clear();
                 updateBtnType();
             });
}
