#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Another alliance on the relations screen.
struct RelationRow {
    enum Kind { Standing, Received, Sent };  // a relation, or an invitation to become allies
    Kind kind = Standing;
    Alliance aInfo;
    int64_t t = 0;  // of the invitation
};

/// Its row, with the button that ends the relation, or withdraws or accepts the invitation.
class allianceRelationSingle : public baseView {
public:
    static constexpr float height = 200;
    explicit allianceRelationSingle(engine::Body body = "allianceRelationSingle");
    void initData(const RelationRow& row);
    void setClickCallBack(engine::Fn<> tapped);

private:
    void showPublic();
    void updateBtn();
    void btnClickCallBack() const;

    RelationRow row_;
    engine::Node& touch_ = child("Panel_touch");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& leader_ = child<engine::Text>("Text_leader");
    engine::Text& members_ = child<engine::Text>("Text_member");
    engine::Text& power_ = child<engine::Text>("Text_power");
    engine::Text& language_ = child<engine::Text>("Text_language");
    engine::Node& waiting_ = child("Text_apply");
    engine::Button& button_ = child<engine::Button>("Button_ok");
};

/// The head of a section of such rows.
class allianceRelationListSingle : public baseView {
public:
    static constexpr float height = 76;
    explicit allianceRelationListSingle(engine::Body body = "allianceRelationListSingle");
    /// `kind`: a gAllianceRelationType; none for the invitations.
    void initData(std::optional<int> kind, std::string_view title, std::string_view count, bool isLaunched);
    void setClickCallBack(engine::Fn<> tapped);

private:
    engine::Node& touch_ = child("Panel_touch");
    engine::Node& colour_ = child("Image_color");
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Text& count_ = child<engine::Text>("Text_member");
    engine::Node& arrow_ = child("Sprite_arr");
};
