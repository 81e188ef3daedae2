/*
 * Fills a panel with one of two task lists, according to the tab. Both tab handlers empty both
 * containers before they create their own list, so the lists do not pile up or stand side by side.
 * The first tab is stored by open() or expect2SelectTab and handed to the tab bar in onEnterPanel,
 * so a later change has no effect on that showing.
 */
#include "screens/daily/tasks/questView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/daily/tasks/dailyAwardNode.h"
#include "screens/guide/chapterTaskList.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(questView)

questView::questView() : basePanel("questView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_questView"));
    bindBtnClose();
}

// Whatever is not chapterTab becomes dailyTab: a record with tab 7, or with none, opens tab 2.
void questView::open(const engine::Value& record) { expect2SelectTab(record.value("tab", dailyTab) == chapterTab ? chapterTab : dailyTab); }

void questView::onEnterPanel() {
    widget<commonTabBtn>("Top_CCS_commonTabBtn_tabs")
        .initView({.defaultClick = firstTab_,
                   .tabsetArray = {{i18n("screen_newPlayerQuestView"), chapterTab, [this](int, const std::string&) { showChapter(); }},
                                   {i18n("common_text_4496"), dailyTab, [this](int, const std::string&) { showDailyTasks(); }}}});
}

/// On a short screen the longest chapter scrolls.
void questView::fitToScreen() {
    constexpr float longestChapter = 788;
    // Comes before the next line, which reads the content height to put the chapter's node at the
    // top edge.
    chapter_.setContentSize({chapter_.size().w, longestChapter});
    child("Node_chapter").setPosition({chapter_.size().w / 2, chapter_.contentSize().h});
}

void questView::showChapter() {
    page_.removeChildren();
    chapterTasks_.removeChildren();
    chapter_.setVisible(true);
    auto& tasks = chapterTasks_.add(engine::create<chapterTaskList>());
    tasks.onChapterDone([this] { closePanel(); });
    tasks.node().setAnchor({0.5f, 0});
    tasks.node().setPosition({0, tasks.shrinkToTasks() - tasks.node().size().h});
    child<engine::Text>("Text_chapter").setText(tasks.chapterTitle());
}

void questView::showDailyTasks() {
    page_.removeChildren();
    chapterTasks_.removeChildren();
    // The daily list stands in page_, outside the scroll view, which would otherwise stay over or
    // beside it.
    chapter_.setVisible(false);
    page_.add(engine::create<dailyAwardNode>());
}
