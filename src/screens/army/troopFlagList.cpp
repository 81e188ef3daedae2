#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "screens/army/troopFlagHead.h"
#include "screens/army/troopFlagSingle.h"
#include "ui/basePanel.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

/// The blocks of soldiers and of traps in one list. Only the developers' console opens it.
class troopFlagList : public basePanel {
public:
    troopFlagList() : basePanel("troopFlagList") {
        isHideCurrentSceneView = true;
        widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("mainui_text_army"));
        std::vector<std::pair<engine::Ref<engine::Node>, float>> blocks;
        for (const bool areTraps : {false, true}) {
            const auto head = engine::create<troopFlagHead>();
            head->initData(areTraps);
            blocks.emplace_back(&head->node(), head->getMeHeight());
            const auto place = engine::create<engine::Node>();
            auto& kinds = *engine::create<troopFlagSingle>(*place);
            kinds.initData(!areTraps);
            blocks.emplace_back(place, kinds.getPanelHeight());
        }
        auto& list = child<engine::ScrollView>("Top_Size_ScrollView_troops");
        float top = 0;
        for (const auto& [block, height] : blocks) top += height;
        list.setContentSize({640, top}, engine::ScrollView::Hold::Start);
        top = list.contentSize().h;
        for (const auto& [block, height] : blocks) {
            list.content().add(block);
            block->setAnchor({0, 0});
            block->setPosition({0, top - block->size().h});
            top -= height;
        }
    }
};

REGISTER_VIEW(troopFlagList)
