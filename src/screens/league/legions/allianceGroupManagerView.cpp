#include "screens/league/legions/allianceGroupManagerView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "screens/league/legions/allianceGroupCreateView.h"
#include "screens/league/legions/allianceGroupMemberList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceGroupManagerView)

namespace {
pyramidWarCtrl& legionLeague() { return VeskDGetCtrl<pyramidWarCtrl>(); }

void foundHere() {
    const auto box = engine::create<allianceGroupCreateView>();
    box->initCreate();
    box->show();
}

/// One of the places.
class LegionPlace : public baseView {
public:
    explicit LegionPlace(engine::Body body) : baseView(std::move(body)) {
        child<engine::Text>("Text_own").setText(i18n("common_text_3333"));
        technology_.setTitle(i18n("common_text_477"));
    }
    std::string_view className() const override { return "LegionPlace"; }

    void connect(int place, touchBaseView& screen, engine::Fn<> redraw) {
        setUsable(found_, legionLeague().getGroupManagerRank() == gLegionRights::LEADER);
        onPress(found_, foundHere);
        onPress(flag_, [place] {
            const auto list = engine::create<allianceGroupMemberList>();
            list->initData(place, false);
            list->show();
        });
        onPress(technology_, [this] { VeskDOpenPanel("allianceScienceView", {{"tech", science_}}); });
        onPress(apply_, [this, place, &screen, redraw = std::move(redraw)] {
            if (legionLeague().getGroupManagerRank(place) > 0) {
                legionLeague().newApplyPinnacleSeasonReq(legionId_);
                VeskDShowLoading(&screen.node());
            } else {
                VeskDShowMsgTip(i18n("pyramid_tips_11"));
                redraw();
            }
        });
    }

    void showLegion(const Legion& legion, bool signsUp) {
        if (std::exchange(legionId_, legion.legionId) != legion.legionId) show("frame_flag_blue.png", "league_legion");
        lock_.setVisible(false), found_.setVisible(false), apply_.setVisible(false), legion_.setVisible(true);
        flag_.setEnabled(true);
        child<engine::Text>("Text_name").setText(legion.legionName);
        const engine::SpanStyle style{.colour = legion.memberList.empty() ? std::optional(colours::missing) : std::nullopt};
        child<engine::Text>("Text_member")
            .setMarkup(i18n_html("common_text_155", {{"member", legion.memberList.size(), style}, {"total", ALLIANCE_GROUP_MEMBER_MAX}}));
        child("Node_own").setVisible(legion.memberList.contains(gametop::getPlayerID()));
        showTime(legion);
        if (signsUp) showSignUp(legion);
        if (legion.battleSeasonType == gSeasonType::PINNACLE_SEASON) markAsPinnacle();
    }

    /// Only the first locked place tells what opens it.
    void showEmpty(const allianceltCtrl::LegionUnlock& unlock, bool& hasTold) {
        apply_.setVisible(false), legion_.setVisible(false), child("Node_own").setVisible(false);
        lock_.setVisible(!unlock.isUnlocked);
        found_.setVisible(unlock.isUnlocked);
        flag_.setEnabled(false);
        legionId_ = 0;
        if (unlock.isUnlocked) return show("frame_flag_blue.png", "legion_free");
        const bool tells = !std::exchange(hasTold, true);
        show(tells ? "legion_atNight_told" : "legion_atNight", "legion_closed", tells ? 0 : 60);
        science_ = unlock.science;
        technology_.setVisible(tells);
        child<engine::Text>("Text_lock")
            .setText(tells ? i18n("pyramid_text_46", {{"name", allianceDesRead::getScienceName(unlock.science)}, {"num", unlock.level}})
                           : "");
    }

private:
    /// Without words the picture stands lower, in the middle.
    void show(std::string_view ground, std::string_view picture, float lower = 0) {
        flag_.setFrames(ground);
        picture_.setFrame(picture);
        picture_.setPosition(pictureAt_ - engine::Vec2(0, lower));
        closedLock_.setPosition(lockAt_ - engine::Vec2(0, lower));
    }

    void showTime(const Legion& legion) {
        const bool isSignedUp = legion.number > 0, isPinnacle = legion.battleSeasonType == gSeasonType::PINNACLE_SEASON;
        const bool weekly = legionLeague().regularSeasonState() != gRegularSeasonState::WAIT_APPLY_NEXT;
        index_.setVisible(isSignedUp);
        child<engine::Text>("Text_index").setText(std::to_string(legion.number));
        time_.setVisible(isSignedUp);
        if (isSignedUp)
            time_.setText(isPinnacle ? pyramidWarltCtrl::getWeedTimeStrByData(legion, "\n")
                                     : pyramidWarltCtrl::getWeedTimeStr(legion.number, weekly, "\n"));
    }

    void showSignUp(const Legion& legion) {
        flag_.setEnabled(false);
        index_.setVisible(false);
        const bool isOpen = legionLeague().pinnacleSeasonState() == gPinnacleSeasonState::APPLY_ING_A &&
                            legion.pinnacleSeasonAllianceState != gPinnacleSeasonAllianceState::PINNACLE_SIGN_UP;
        const bool mayApply = legionLeague().getGroupManagerRank(legion.legionIndex) > 0;
        apply_.setVisible(isOpen && mayApply);
        time_.setVisible(!apply_.visible());
        time_.setText(i18n(isOpen ? "pyramid_text_41" : "pyramid_text_66"));
        if (!isOpen) markAsPinnacle();
    }

    /// The red frame stays for as long as the pop-up is open.
    void markAsPinnacle() {
        index_.setVisible(false);
        show("frame_flag_red.png", "btn_JZT_pblbiaozhi.png");
    }

    int64_t legionId_ = 0, science_ = 0;
    engine::Node &legion_ = child("Node_legion"), &lock_ = child("Node_lock"), &index_ = child("Node_index");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Image &picture_ = child<engine::Image>("Image_flag"), &closedLock_ = child<engine::Image>("Image_lock");
    const engine::Vec2 pictureAt_ = picture_.position(), lockAt_ = closedLock_.position();
    engine::Button &flag_ = child<engine::Button>("Button_flag"), &found_ = child<engine::Button>("Button_create"),
                   &technology_ = child<engine::Button>("Button_tech"), &apply_ = child<engine::Button>("Button_apply");
};
}  // namespace

allianceGroupManagerView::allianceGroupManagerView() : touchBaseView("allianceGroupManagerView") {
    constexpr engine::Vec2 corners[] = {{400, 525}, {140, 525}, {400, 195}, {140, 195}};
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pyramid_btn_03"));
    engine::Node &layer = child("Panel_clip"), &first = child("Node_flag_1");
    for (int place = 1; place <= int(std::size(corners)); ++place) {
        places_.push_back(place == 1 ? engine::Ref(&first) : first.clone());
        if (place > 1) layer.add(places_.back());
    }
    for (size_t i = 0; i < places_.size(); ++i) {
        places_[i]->setPosition(VeskDFPoint(corners[i], layer.size().w));
        places_[i]->attach<LegionPlace>().connect(int(i) + 1, *this, [this] { redraw(); });
    }
    redraw();
}

void allianceGroupManagerView::initApply() {
    signsUp_ = true;
    redraw();
}
void allianceGroupManagerView::open(const engine::Value& record) {
    if (record.value("apply", false)) initApply();
}

void allianceGroupManagerView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { redraw(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_APPLY_BACK>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void allianceGroupManagerView::redraw() {
    const auto legions = legionLeague().getLegionInfoList();
    bool hasTold = false;
    for (size_t i = 0; i < places_.size(); ++i) {
        auto& place = places_[i]->attach<LegionPlace>();
        if (i < legions.size()) place.showLegion(legions[i], signsUp_);
        else place.showEmpty(allianceltCtrl::getLegionUnlock(int(i) + 1), hasTold);
    }
}
