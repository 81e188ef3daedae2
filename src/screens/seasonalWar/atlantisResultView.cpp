#include "screens/seasonalWar/atlantisResultView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"
#include "screens/seasonalWar/atlantisPersonResultView.h"
#include "screens/seasonalWar/battleResults.h"
#include "screens/seasonalWar/followingPopup.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/lordFigure.h"
#include "ui/nodes/nodeSets.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(atlantisResultView)

using engine::part;
using engine::Text;

namespace {
std::string nameOf(const PointRank& player) { return serviceFunctions::getKingdomFormatName(player.nickName, player.kingdom.kid); }
}  // namespace

atlantisResultView::atlantisResultView() : touchBaseView("atlantisResultView") {
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_mvp_%s.png"));
    child<Text>("Text_title").setText(i18n("atlantiswar_result_best"));
    // After its opening a part of it goes on.
    const auto motion = VeskDCreatAnimation("atlantisResultView", *layoutRoot(), false);
    if (!motion) return;
    motion->onEvent([motion = motion.get(), begin = 0](const std::string& event) mutable {
        if (event == "loopBegin") begin = motion->frame();
        if (event != "loopEnd") return;
        const int end = motion->frame();
        motion->onEvent({});
        motion->play(true, begin, end);
    });
}

void atlantisResultView::open(const engine::Value&) { initData(lastResult()); }

void atlantisResultView::initData(BattleResult result) {
    result_ = std::move(result);
    if (const auto& best = result_.topScorePlayer) {
        child<Text>("Text_name").setText(nameOf(*best));
        child<Text>("Text_score").setText(i18n("atlantiswar_text_0232", {{"var", totalPointsOf(*best)}}));
        if (const auto lord = lordFigure(best->headid)) child("Node_lord").add(lord);
    }
    for (const auto& title : atlantisActivityRead::getTitleConfig())
        if (const auto holder = result_.titles.find(title.index); holder != result_.titles.end())
            addTitle(++titles_, title.index, holder->second);
    fitToScreen();
}

/// They come in one after the other.
void atlantisResultView::addTitle(int place, int titleType, const PointRank& holder) {
    constexpr const char* layout = "atlantisResultViewSingle";
    constexpr float frame = 1 / 60.f, step = 126;
    const auto row = engine::loadLayout(layout);
    row->setPosition({0, -step * float(place)});
    child("Node_titles").add(row);
    part<Text>(*row, "Text_name").setText(nameOf(holder));
    part<Text>(*row, "Text_score").setText(formatnumberthousands(holder.score.value_or(0)));
    auto& head = part(*row, "CCS_commonHead_1").attach<commonHead>();
    head.setTouchEnabled(false);
    head.setHeadSprite(holder.headid, holder.avatar);
    if (const auto* title = atlantisActivityRead::titleOf(titleType)) {
        part<engine::Image>(*row, "Image_icon").setFrame(title->icon);
        part<Text>(*row, "Text_title").setText(i18n(title->name));
    }
    row->setVisible(false);
    row->run(engine::sequence({engine::delay(float(20 + 5 * place) * frame), engine::show(),
                               engine::call([row = row.get()] { VeskDCreatAnimation(layout, *row, false); })}));
}

/// The titles take what is left of the height, and scroll in it.
void atlantisResultView::fitToScreen() {
    constexpr float drawnFor = 1136, step = 126, margin = 12, top = 712;
    const float missing = drawnFor - engine::screenSize().h, bottom = std::max(0.f, missing) + margin;
    engine::Node &content = child("Node_content"), &titles = child("Node_titles");
    content.setPosition({content.position().x, missing > 0 ? -missing : -missing / 2});
    child("Button_close").setPosition({child("Button_close").position().x, engine::screenSize().h - 46});
    const float height = std::min(top - bottom, step * 4), rows = std::max(height, step * float(titles_));
    list_.setPosition({list_.position().x, top - height});
    list_.setSize({list_.size().w, height});
    list_.setContentSize({list_.size().w, rows}, engine::ScrollView::Hold::Start);
    titles.setPosition({titles.position().x, rows});
}

void atlantisResultView::onExitPanel() {
    if (result_.personalData) openAfterwards<atlantisPersonResultView>(*result_.personalData);
}
