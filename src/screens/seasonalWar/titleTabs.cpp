#include "screens/seasonalWar/titleTabs.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"

using engine::part;

TitleTabs::TitleTabs(engine::ScrollView& strip, engine::Node& model, float step, engine::Fn<int> chosen) : chosen_(std::move(chosen)) {
    const auto& titles = atlantisActivityRead::getTitleConfig();
    const float tabWidth = model.size().w, height = strip.size().h;
    const float width = std::max(strip.size().w, step * float(titles.size()) - (step - tabWidth));
    model.setVisible(false);
    strip.setContentSize({width, height});
    for (const auto& title : titles) {
        engine::Node& tab = strip.content().add(shownCopy(model));
        tab.tag = title.index;
        tab.setPosition({VeskDFPosX(width - tabWidth / 2 - step * float(tabs_.size()), width), height / 2});
        part<engine::Image>(tab, "Image_Icon").setFrame(title.icon);
        part<engine::Text>(tab, "Text_Name").setText(i18n(title.name));
        onPress(part<engine::Button>(tab, "Button_Choose"), [this, index = title.index] {
            mark(index);
            chosen_(index);
        });
        tabs_.push_back(&tab);
    }
    mark(gAtlantisTitleType::killer);
}

void TitleTabs::mark(int titleType) {
    for (engine::Node* tab : tabs_) {
        const bool isChosen = tab->tag == titleType;
        part<engine::Text>(*tab, "Text_Name").setColour(isChosen ? colours::value : colours::quiet);
        for (const char* picture : {"Image_Icon", "frame_yjzz_04_47"}) part(*tab, picture).setGrey(!isChosen);
    }
}
