#pragma once
#include "base/settings.h"
#include "screens/warGems/wargemInlayView.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

namespace Config {
inline constexpr Setting<int64_t> warGemView_starLv{"Game:warGemView:starLv~integer", engine::Scope::Player};
}  // namespace Config

class wargemItem;

/// War gems: the panels with their holes, and the bag of loose gems.
class wargemView : public basePanel {
public:
    wargemView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    void initShowBtn(bool showBag);
    /// Once for each time that the Miracle's stars have raised the limit of enchantments.
    void showWarStarGemGuide();
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    void endGuide();

    engine::Node& top_ = child("Top_Node");
    LayoutTabs tabs_{
        node(), {{"Button_inlay", "common_text_3879"}, {"Button_gem", "common_text_3880"}}, [this](int tab) { initShowBtn(tab == 1); }};
    engine::Ref<wargemInlayView> inlay_;
    engine::Ref<wargemItem> bag_;  // once its tab was chosen
};
