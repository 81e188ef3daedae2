#include "screens/guide/newPlayerQuestView.h"

#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(newPlayerQuestView)

newPlayerQuestView::newPlayerQuestView() : touchBaseView("newPlayerQuestView") {
    tasks_.onChapterDone([this] { closePanel(); });
    const float spare = tasks_.shrinkToTasks();
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(tasks_.chapterTitle());
    frame.setSize({frame.getSize().w, frame.getSize().h - spare});
    if (closeButton) closeButton->setPosition(closeButton->position() - engine::Vec2(0, spare));
    layoutRoot()->setSize(frame.getSize());
}

engine::Node* newPlayerQuestView::gameGuide_getTarget(std::string_view itemName) {
    return itemName == "Button_go" ? tasks_.nextButton() : touchBaseView::gameGuide_getTarget(itemName);
}
