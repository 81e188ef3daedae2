#include "screens/seasonalWar/atlantisWarFAQ.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(atlantisWarFAQ)

using engine::part;

atlantisWarFAQ::atlantisWarFAQ() : touchBaseView("atlantisWarFAQ") {
    box_.setTitleName(i18n("atlantiswar_text_0331"));
    for (engine::Node* model : {&single_, &picture_}) model->setVisible(false);
    tabs_.setContentSize({536, 56});
    tabs_.setNewStyle();
    tabs_.hideLineAndBg();
    commonTabBtnEX::Tabs tabs;
    for (const int type : {1, 2, 3})
        tabs.tabsetArray.push_back({.title = i18n("atlantiswar_text_030" + std::to_string(type + 1)),
                                    .tag = type,
                                    .handle = [this](int tag, const std::string&) { selectTab(tag); }});
    tabs_.initView(tabs);
}

void atlantisWarFAQ::fitToScreen() {
    constexpr float authored = 800, standard = 960;
    const float height = authored * engine::screenSize().h / standard;
    stretchAt(list_.position().y + 1, height - layoutRoot()->size().h);
    placePage();
}

void atlantisWarFAQ::selectTab(int type) {
    if (const auto before = pages_.find(shown_); before != pages_.end()) before->second.node->setVisible(false);
    shown_ = type;
    if (!pages_.contains(type)) pages_.emplace(type, buildPage(type));
    pages_.at(type).node->setVisible(true);
    placePage();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

/// It hangs from the upper edge.
void atlantisWarFAQ::placePage() {
    const Page& page = pages_.at(shown_);
    list_.setContentSize({list_.size().w, std::max(list_.size().h, page.height)}, engine::ScrollView::Hold::Start);
    page.node->setPosition({list_.size().w / 2, list_.contentSize().h});
}

atlantisWarFAQ::Page atlantisWarFAQ::buildPage(int type) {
    constexpr float textWidth = 502, head = 36, afterHead = 10, foot = 20, pictureHeight = 200;
    Page page{engine::create<engine::Node>()};
    list_.content().add(page.node);
    for (const auto& lesson : atlantisActivityRead::getExplanations()) {
        if (lesson.type != type) continue;
        engine::Node& row = page.node->add(single_.clone());
        row.setVisible(true);
        row.setPosition({0, -page.height});
        part<engine::Text>(row, "Text_title").setText(i18n(lesson.title));
        auto& words = part<engine::Text>(row, "Text_des");
        words.setText(i18n(
            lesson.des, {{"time", VeskDGetCtrl<atlantisActivityCtrl>().getBattleTimeStr()}, {"castle", atlantisWarUtil::neededCastle()}}));
        page.height += VeskDGetAutoHeightLabelNew(words, textWidth) + head + afterHead + foot;
        if (lesson.icon.empty()) continue;
        engine::Node& picture = row.add(picture_.clone(), -1);
        picture.setVisible(true);
        picture.setPosition({0, -head});
        part<engine::Image>(picture, "Sprite_icon").setFrame(lesson.icon);
        words.setPosition(words.position() - engine::Vec2(0, pictureHeight));
        page.height += pictureHeight;
    }
    page.height -= foot;
    return page;
}
