/*
 * Shows what the camps won in a boss fight: a grid of camps with buffs and kill counts, the top
 * players, and two skills. The constructor hides the row pattern and the player places; initData
 * copies the pattern for the camps and uncovers places as it finds players. The icons for buffs
 * and skills share refreshBuffIcon, which gives them a tip for as long as they are held.
 */
#include "screens/seasonalBattle/atlantisBossBuffResultView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/mapDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/seasonalBattle/bossResults.h"
#include "state/alliance/allianceDesRead.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/itemTips.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonItemTips.h"

REGISTER_VIEW(atlantisBossBuffResultView)

using engine::Node;
using engine::part;
using engine::Sprite;
using engine::Text;

atlantisBossBuffResultView::atlantisBossBuffResultView() : touchBaseView("atlantisBossBuffResultView") {
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;  // it fills a low screen
    child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_congratulation_%s.png"));
    child<Text>("Text_buff").setText(i18n("atlantiswar_text_0169"));
    child<Text>("Text_skill").setText(i18n("atlantiswar_text_0170"));
    child<Text>("Text_close").setText(i18n("birthday_text_04"));
    for (const char* player : {"Node_player1", "Node_player2", "Node_player3"}) child(player).setVisible(false);
    child("Node_single").setVisible(false);
}

// The record is not read: opened this way, the panel shows the camps of exampleFight with the
// effects of atlantisWarWlyn.
void atlantisBossBuffResultView::open(const engine::Value&) {
    CampMap camps;
    for (const auto& [boss, results] : exampleFight()) camps.insert(results.begin(), results.end());
    initData(camps, gBossType::atlantisWarWlyn);
}

void atlantisBossBuffResultView::initData(const CampMap& camps, int bossClassID) {
    constexpr int columns = 2, lines = 3;
    constexpr engine::Vec2 origin{220, 50}, step{280, 100}, dividerScale{0.915625f, 0.5f};
    auto effects = atlantisWarUtil::getBossEffectList(bossClassID);
    // Makes the indexes 0 to 3 valid whatever the list's length: a shorter one is filled with
    // default entries, a longer one cut. The first two are the buffs in the rows, the last two the
    // skills.
    effects.resize(4);
    refreshBuffIcon(child("Image_skill1"), effects[2].effect);
    refreshBuffIcon(child("Image_skill2"), effects[3].effect);

    Node &list = child("Node_buff"), &pattern = child("Node_single");
    for (int line = 1; line < lines; ++line) {
        const auto divider = engine::create<Sprite>();
        divider->setFrame("frame_shmc_bg_08.png");
        divider->setScale(dividerScale);
        // Halfway between two lines: the lines stand at y 50, -50 and -150, so the dividers come
        // at 0 and -100.
        divider->setPosition({0, origin.y - step.y * (float(line) - 0.5f)});
        list.add(divider);
    }
    int place = 0, players = 0;
    for (const auto& [camp, result] : camps) {
        const int line = place / columns, column = place % columns;
        // Six camps fit. The seventh raises place to 7 and ends the loop, so its top player isn't
        // shown either.
        if (++place > columns * lines) break;
        Node& row = list.add(shownCopy(pattern));
        row.setPosition({VeskDFSign(origin.x - step.x * float(column)), origin.y - step.y * float(line)});
        part<Text>(row, "Text_kingdom").setText(serviceFunctions::getKingdomFormatName(result.kingdom.kingdomName, result.kingdom.kid));
        auto& flag = part<Sprite>(row, "Sprite_flag");
        // Without a flag the copy keeps the picture of the pattern.
        if (result.kingdom.flag) flag.setFrame(allianceDesRead::getFlagIcon(result.kingdom.flag));
        flag.setScale(flagScale);
        // The rows share the same two buffs and the camp's kill count stands at both. The node
        // names count from 1, the effects from 0.
        for (int i = 0; i < 2; ++i) {
            refreshBuffIcon(part(row, "Image_buff" + std::to_string(i + 1)), effects[size_t(i)].effect);
            part<Text>(row, "Text_count" + std::to_string(i + 1)).setText(timesText(result.killBossCount));
        }

        // players grows only when a place is filled, so no gaps arise: if the first and third
        // camps have a top player, they take Node_player1 and Node_player2.
        Node* player = result.topPlayer ? node().find("Node_player" + std::to_string(players + 1)) : nullptr;
        if (!player) continue;  // none, or three stand there already
        ++players;
        player->setVisible(true);
        part<Text>(*player, "Text_name").setText(serviceFunctions::getKingdomFormatName(result.topPlayer->nickName, result.kingdom.kid));
        auto& head = part(*player, "CCS_commonHead_1").attach<commonHead>();
        head.setHeadSprite(result.topPlayer->iconID, result.topPlayer->avatar);
        head.setTouchEnabled(false);
        head.setScale(1);
    }
}

/// Held, it tells what it does.
void atlantisBossBuffResultView::refreshBuffIcon(Node& icon, int64_t buffId) {
    const auto config = atlantisActivityCtrl::getBuffConfig(buffId);
    part<engine::Image>(icon, "Image_icon").setFrame(config.icon);
    part<engine::Image>(icon, "Image_quality").setFrame(gAtlantisQualityConfig(config.itemquality).qImage);
    // The id and config are captured by value, because the handler runs long after this call has
    // returned.
    engine::onTouch(icon, [&icon, buffId, config](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) {
            VeskDPlaySound();
            VeskDShowCommonTips(icon, buffId, {.initFunc = [config](commonItemTips& tips, ItemId) {
                                    tips.customData(i18n(config.name), i18n(config.describe));
                                    return true;
                                }});
        } else if (phase != engine::Phase::Moved) VeskDCloseCommonTips();
        return true;
    });
}

// The panel may go while an icon is still held, so the tip is closed here too.
void atlantisBossBuffResultView::onExitPanel() { VeskDCloseCommonTips(); }
