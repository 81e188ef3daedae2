#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Members who stand under one head: those of a rank, or candidates for a post.
struct MemberGroup {
    /// The player first, then who is online. The officials' group holds every post in turn, the vacant ones too.
    static MemberGroup ofRank(int rank, std::vector<AllianceMember> members, int64_t aid);
    static MemberGroup ofCandidates(std::string title, std::vector<AllianceMember> members);

    std::optional<int> rank;
    std::string title;  // of candidates
    int64_t aid = 0;
    std::vector<AllianceMember> members;
    bool isLaunched = true;  // unfolded
};

/// The head of such a group: badge, title, how many are in it, and whether it is unfolded.
class allianceMemberListSingle : public baseView {
public:
    static constexpr float height = 76;
    explicit allianceMemberListSingle(engine::Body body = "allianceMemberListSingle");
    void initData(const MemberGroup& group);
    void setClickCallBack(engine::Fn<> tapped);

private:
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Text& count_ = child<engine::Text>("Text_member");
    engine::Node& arrow_ = child("Sprite_arr");
    engine::Node& touch_ = child("Panel_touch");
};

/// What an alliance calls a rank, or else everybody does.
std::string titleOfRank(int rank, int64_t aid);
