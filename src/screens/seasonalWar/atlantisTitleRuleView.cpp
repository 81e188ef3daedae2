#include "screens/seasonalWar/atlantisTitleRuleView.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(atlantisTitleRuleView)

atlantisTitleRuleView::atlantisTitleRuleView() : touchBaseView("atlantisTitleRuleView") {}

void atlantisTitleRuleView::initData(int index) {
    const auto& titles = atlantisActivityRead::getTitleConfig();
    if (index < 1 || index > std::ssize(titles)) return refuseRecord("there is no such title");
    const auto& title = titles[size_t(index) - 1];
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(title.name));
    child<engine::Text>("Text_Title").setText(i18n(title.describe));
    child<engine::Image>("Image_Icon").setFrame(title.icon);
}
