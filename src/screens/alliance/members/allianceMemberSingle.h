#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonCastleLvStarLv;

/// A player as a cell of a list with two columns: a member, a post with its holder or without one, or anybody that a search found.
class allianceMemberSingle : public baseView {
public:
    static constexpr engine::Size size{320, 230};
    using Handler = engine::Fn<allianceMemberSingle&, const PlayerCard&>;

    /// What the list is for.
    enum SHOW_STATUS_TYPE {
        none,
        gift_package,
        legend_official,
        hegemon_official,
        present,
        atlantis_official,
        nebula_official,
        kingStar_official
    };
    struct Options {
        SHOW_STATUS_TYPE showStatusType = none;
        std::map<Uid, int64_t> limitListMap;  // who has got it already, and which office
        bool showKid = false;                 // the name says the kingdom too
    };

    explicit allianceMemberSingle(engine::Body body = "allianceMemberSingle");
    /// Instead of the member's dialog. It stays for the records that follow.
    void setHandle(Handler handle) { handle_ = std::move(handle); }

    /// A member of alliance `aid`. In the group of rank OFFICIAL it shows his post, which is vacant when his uid is 0.
    void initData(std::optional<int> rank, const AllianceMember& member, int64_t aid, const Options& otherData);
    void initData(std::optional<int> rank, const AllianceMember& member, int64_t aid) { initData(rank, member, aid, Options()); }
    /// Anybody, with his language.
    void initData(const PlayerCard& player, const Options& otherData);
    void initData(const PlayerCard& player) { initData(player, Options()); }
    /// Anybody, with his kingdom.
    void initSearchData(const PlayerCard& player, const Options& otherData);
    /// The tag in front of the name, for this record and those that follow.
    void showAbbr(bool isShow);

private:
    void reset(const AllianceMember& member, int64_t aid);
    void showPublic(int flagRank);
    void showNoAllianceMember(const PlayerCard& player, const Options& otherData);
    void showOwnAlliance(const Options& otherData);
    void showPresence();
    void setGeneralOfficial();
    void setNoneOfficial();
    void setLeaderEffect(bool shines);
    void setAway(bool away);
    void dark();
    void btnClickCallBack();

    AllianceMember member_;
    int64_t aid_ = 0;  // 0: not shown as a member
    bool isOwnAlliance_ = false, isAbbr_ = false;
    Handler handle_;

    engine::Node& touch_ = child("Panel_touch");
    engine::Node& have_ = child("Node_have");
    engine::Image& flag_ = child<engine::Image>("Image_flg");
    engine::Image& crown_ = child<engine::Image>("Sprite_crown");
    engine::Image& portrait_ = child<engine::Image>("Image_portrait");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& power_ = child<engine::Text>("Text_power");
    commonCastleLvStarLv& castle_ = widget<commonCastleLvStarLv>("CCS_commonCastleLvStarLv_castle");
    engine::Text& online_ = child<engine::Text>("Text_online");
    engine::Text& lastTime_ = child<engine::Text>("Text_lastTime");
    engine::Text& state_ = child<engine::Text>("Text_state");
    engine::Node& status_ = child("node_status");
    engine::Text& statusText_ = child<engine::Text>("lbl_status");
    engine::Node& post_ = child("Node_officialName");
    engine::Image& postBadge_ = child<engine::Image>("Image_official");
    engine::Text& postName_ = child<engine::Text>("Text_officialName");
    engine::Node& vacancy_ = child("Node_none");
    engine::Button& apply_ = child<engine::Button>("Button_apply");
    engine::Text& applied_ = child<engine::Text>("Text_applyed");
};
