/*
 * Shows the pages of crafts in a virtual list and opens it where something new waits. open leads
 * to initData, which after a short delay fills pages_ and refreshes the list; the list then asks
 * its source for the count, makes page nodes and has them filled from pages_. findTarget picks the
 * place from what the player has already seen.
 */
#include "screens/army/braveStatue/processStudyView.h"

#include "base/constants/SDKDef.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "screens/army/braveStatue/processSingle.h"
#include "screens/army/braveStatue/processStudySingle.h"
#include "state/city/cityltCtrl.h"
#include "ui/panels/loading.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(processStudyView)

processStudyView::processStudyView() : basePanel("processStudyView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_Size")) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle");
    title.setTitle(i18n("Soldiers_armor_text_2"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::STAR_BRAVE_STATUS);
    });
    list_.setSource({.count = [this] { return int(pages_.size()); },
                     .measure = [](int) { return processStudySingle::size; },
                     .make =
                         [](int) {
                             const auto page = engine::create<processStudySingle>(engine::Body("processStudySingle"));
                             return engine::Ref<engine::Node>(&page->node());
                         },
                     .fill =
                         [this](engine::Node& page, int index) {
                             // The list hands over only a node, so the page's view is reached
                             // through it.
                             page.attach<processStudySingle>().initData(pages_[size_t(index)], [this] {
                                 if (auto* light = layoutRoot()->timeline()) light->play();
                             });
                         }});
}

void processStudyView::initData() {
    constexpr float first = 0.01f;  // so that the sign of waiting shows before the pages are made
    VeskDShowLoading(&node());
    VeskDDelayCallOnce(
        id(), "pages",
        [this] {
            pages_ = technologyLocalData::reachableQualities();
            const int target = findTarget();  // before its new crafts are shown, and so no longer new
            list_.refresh(engine::VirtualList::Hold::Start);
            // target is a quality, counted from 1, while the index counts from 0, so if the pages
            // begin with quality 1, target 3 names the fourth page. Of five pages target 5 is held
            // at 4, the last. With 0 the list stays at its start.
            if (target) list_.showItem(std::min(target, int(pages_.size()) - 1), 1);  // the page after it too
            VeskDCloseLoading(&node());
        },
        first);
}

int processStudyView::findTarget() const {
    const int reached = VeskDGetBuildQuality().quality;
    const auto hasNews = [](int64_t id) {
        const auto craft = technologyLocalData::processOf(id);
        return craft.isUnlock && (craft.isStudying || !VeskDConfigGet(Config::processStudyView_unlock, id).value_or(false));
    };
    int target = 0;
    for (const auto& page : pages_) {
        // A quality without a stored entry counts as unseen. It must also be reached: at a reached
        // quality of 3, page 4 is not new here.
        const bool isNew = page.quality <= reached && !VeskDConfigGet(Config::processStudyView_OpenLv, page.quality).value_or(false);
        // Later pages overwrite earlier ones, so the highest wins as long as pages_ is in rising
        // order.
        if (isNew || std::ranges::any_of(page.technologyID, hasNews)) target = page.quality;
    }
    return target;
}
