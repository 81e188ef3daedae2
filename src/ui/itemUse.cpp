#include "ui/itemUse.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/dailyRemindManager.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/widget/widgets.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/godArmsCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/festive/propCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/realm/answers.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/navigation.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"

namespace {
constexpr std::string_view asksCount = "count", usesOne = "one";

/// Opens the longest work that it can shorten.
void speedUp(ItemId id) {
    const auto longest = VeskDGetCtrl<queueCtrl>().longestWorkFor(backpackltCtrl::getSpeedUpType(id));
    if (longest) VeskDOpenPanel("commonSpeedUpByItemBox", {{"qtype", longest->qtype}});
}

/// The player chooses them in his city.
void moveBuildings(ItemId) {
    VeskDRemoveAllPanelFromManager();
    VeskDGotoCityBuildMove();
}

/// The player chooses a tile on his own kingdom's map, if he sees it near that.
void moveCity(ItemId id) {
    VeskDRemoveAllPanelFromManager();
    const bool seesOwnMap = VeskDCurrentSceneShowView("worldMapView") && worldMapDefine::checkCurrentKingdomIsMyKingdom();
    if (!seesOwnMap) VeskDGotoWorldMapPoint();
    VeskDShowMsgTip(i18n("bag_text_chooseTile"), itemDesRead::getIcon(id));
}

/// It shows the way to one box, and only while a treasure lies hidden.
void readSecretMap(ItemId id) {
    const auto& hunt = VeskDGetCtrl<ancientTreasureCtrl>();
    if (!hunt.getPlace() || hunt.hasExplored())
        return VeskDShowMsgTip(i18n(hunt.getPlace() ? "AncienTreasure_text_explored" : "AncienTreasure_text_none"),
                               itemDesRead::getIcon(id));
    VeskDOpenPanel("ancientSecretMapView");
}

/// The hall in the city brings the fallen back.
void goToRevival(ItemId) {
    VeskDRemoveAllPanelFromManager();
    const int hall = cityBuildConstDef::fixedBuildDef::ResurrectionHall;
    VeskDGoToMainCityAndSendMsg(MESSAGE_MAINCITYVIEW_GO_TO_BUILD{.buildID = hall, .isSelected = true});
}

using Flow = void (*)(ItemId id);
const std::map<std::string_view, Flow> flows = {{"speedUp", speedUp},
                                                {"moveBuildings", moveBuildings},
                                                {"moveCity", moveCity},
                                                {"readSecretMap", readSecretMap},
                                                {"goToRevival", goToRevival}};

/// A look only hangs in the wardrobe after its use, while its days go by.
void offerToWear(int64_t dress) {
    const auto lookOf = [](int64_t id) { return dressltCtrl::getSubType(id); };
    if (lookOf(VeskDGetCtrl<dressCtrl>().getCurDressID(dressltCtrl::getDressType(dress))) == lookOf(dress)) return;
    VeskDShowMsgBox(i18n("privilege_text_106", {{"name", castleSkinRead::getName(dress)}}), i18n("common_text_204"),
                    i18n("common_text_185"), [=](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<dressCtrl>().selectDress(dress);
                    });
}

void use(ItemId id, int64_t count, const BagItem& copy) {
    const int64_t ends = copy.isInUseLimitedItem.value_or(copy.isLimitedItem.value_or(0));
    const auto request = [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count, {.time = ends, .idx = copy.pandoraIndex.value_or(0)}); };
    itemLogic::confirmLowCastle(id, count, [=] {
        requestAndHear(request, [dress = backpackltCtrl::getDressOfItem(id)](bool accepted) {
            if (accepted && dress) offerToWear(dress);
        });
    });
}
/// Pranks share one overlay. Those of an absence wait until the player looks at his city.
void showPrank(const MESSAGE_ITEM_PRANK_BACK& prank) {
    constexpr std::string_view overlay = "halloweenActionView";
    std::vector<engine::Value> names;
    for (const std::string& name : prank.fromData) names.push_back(name);
    const engine::Value record{{"fromData", engine::Value::list(names)},
                               {"isAFK", prank.isAFK},
                               {"noShowName", prank.noShowName},
                               {"isShowWarning", prank.isShowWarning}};
    // More of them may come while these wait: then all are shown together.
    const auto areAll = [count = names.size()] { return VeskDGetCtrl<propCtrl>().getUnseenPranks() <= count; };
    const auto seen = [] { VeskDGetCtrl<propCtrl>().pranksSeen(); };
    if (basePanel* playing = VeskDSearchPanelFromManagerByName(overlay)) playing->open(record), seen();
    else if (prank.isAFK) VeskDQueuePanel({}, overlay, record, areAll, seen);
    else VeskDOpenPanel(overlay, record);
}
}  // namespace

void itemLogic::offer(engine::Button& button, engine::Text& line, const std::string& whyNot, engine::Colour colour) {
    setUsable(button, whyNot.empty());
    if (!whyNot.empty()) line.setMarkup(VeskDWrapHtmlTagByStyle(whyNot, {.colour = colour}));
}

void itemLogic::tellMissing(ItemId good, const std::string& missing) {
    const std::string whyNot = getUselessReason(good);
    if (whyNot.empty()) VeskDShowMsgTip(missing);
    else VeskDShowMsgTip(whyNot, itemDesRead::getIcon(good));
}

void itemLogic::useItemsLine(ItemId id, int64_t count, const BagItem& copy) {
    if (const std::string whyNot = getIdleReason(id); !whyNot.empty()) return VeskDShowMsgTip(whyNot, itemDesRead::getIcon(id));
    if (checkItemSpecial(id, count, {.copy = copy})) return;
    if (backpackltCtrl::getFlow(id) == asksCount && getItemUseCount(id, count) > 1) {
        VeskDOpenPanel("itemSingleUse", {{"id", id}, {"count", count}});
    } else if (const auto question = checkItemSpecialTip(id)) {
        VeskDShowMsgBox(*question, i18n("common_text_204"), i18n("common_text_185"), [=](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) use(id, 1, copy);
        });
    } else {
        use(id, 1, copy);
    }
}

bool itemLogic::checkItemSpecial(ItemId id, int64_t count, const Special& how) {
    const std::string_view flow = backpackltCtrl::getFlow(id);
    if (how.needBuy || flow.empty() || flow == asksCount || flow == usesOne) return false;
    if (const auto own = flows.find(flow); own != flows.end()) {
        own->second(id);
        return true;
    }
    engine::Value record{{"id", id}, {"count", count}};
    if (how.copy.isLimitedItem) record.set("isLimitedItem", *how.copy.isLimitedItem);
    if (how.copy.isInUseLimitedItem) record.set("isInUseLimitedItem", *how.copy.isInUseLimitedItem);
    if (how.copy.pandoraIndex) record.set("pandoraIndex", *how.copy.pandoraIndex);
    return VeskDOpenPanel(flow, record) != nullptr;
}

void itemLogic::openAnswers(const engine::Object* listener) {
    VeskDAddMessage<MESSAGE_ITEM_JOKE_BACK>(listener, [](auto& answer) {
        const Joke& joke = answer.joke;
        VeskDOpenPanel("halloweenView", {{"jokeID", joke.jokeID}, {"likeNum", joke.likeNum}, {"unlikeNum", joke.unlikeNum}});
    });
    VeskDAddMessage<MESSAGE_ITEM_CLOWN_BOX_BACK>(listener, [](auto& answer) {
        std::vector<engine::Value> result;
        for (const ItemStack& each : answer.result) result.push_back({{"id", each.id}, {"count", each.count}});
        VeskDOpenPanel("clowBoxView", {{"result", engine::Value::list(result)}});
    });
    VeskDAddMessage<MESSAGE_ITEM_PRANK_BACK>(listener, [](auto& prank) { showPrank(prank); });
}

void itemLogic::confirmLowCastle(ItemId id, int64_t count, std::function<void()> goOn) {
    if (checkResUseLowCastle(id, count)) return goOn();
    const std::string limit = VeskDConvertNumberWithUnit(RES_MAX_IN_LOWCASTLE);
    VeskDShowMsgBox(i18n("common_text_3500", {{"food", limit}, {"wood", limit}}), i18n("common_text_204"), i18n("common_text_185"),
                    [goOn = std::move(goOn)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) goOn();
                    });
}

static bool isResourcePack(ItemId id) {
    static const std::set<int64_t> packs = {gItemType::FOOD, gItemType::WOOD, gItemType::IRON, gItemType::MITHRIL, gItemType::CRYSTAL};
    return packs.contains(backpackltCtrl::getItemType(id));
}

void itemLogic::confirmResourceBuy(ItemId id, std::function<void()> goOn) {
    if (!isResourcePack(id) || !dailyRemindManager::checkNeedRemind(REMIND_TYPE::resourceBuyView)) return goOn();
    VeskDShowMsgBox(i18n("circus_text_26"), i18n("common_text_204"), {}, [goOn = std::move(goOn)](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        dailyRemindManager::addRemindToManager(REMIND_TYPE::resourceBuyView);
        goOn();
    });
}

void itemLogic::confirmBuyAndUse(ItemId id, int64_t gold, std::function<void()> goOn) {
    if (isResourcePack(id)) return confirmResourceBuy(id, [=, goOn = std::move(goOn)] { confirmLowCastle(id, 1, goOn); });
    VeskDShowBuyBox(
        {.msg = i18n("bag_text_buyAndUse", {{"name", publicRead::getName(id)}}), .gold = gold, .title = i18n("common_text_buy")},
        [goOn = std::move(goOn)](int answer, bool) {
            if (answer == MSGBOX_CALLBACK_YES) goOn();
        });
}

static bool hasChestFor(ItemId key) {
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    return std::ranges::any_of(bag.getList(), [=](const BagItem& each) {
        return std::ranges::count(backpackltCtrl::getUseCondition(each.id, gItemUseCondType::ITEM), key, &ItemStack::id) > 0;
    });
}

void itemLogic::confirmDoubtful(ItemId id, std::function<void()> goOn) {
    const auto artifact = godArmsCtrl::unlockedBy(id);
    const bool hasArtifact = artifact && VeskDGetCtrl<godArmsCtrl>().isWeaponUnlock(*artifact);
    const bool isIdleKey = backpackltCtrl::getItemType(id) == gItemType::CHEST_KEY && !hasChestFor(id);
    if (!hasArtifact && !isIdleKey) return goOn();
    VeskDShowMsgBox(i18n(hasArtifact ? "artifact_text_42" : "shop_text_noChest"), i18n("common_text_204"), i18n("common_text_185"),
                    [goOn = std::move(goOn)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) goOn();
                    });
}
