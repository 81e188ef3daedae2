#include <gtest/gtest.h>

#include <csignal>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/purchases.h"
#include "base/records/storePurchases.h"
#include "base/text/i18n.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"
#include "state/items/possessions.h"
#include "state/purchases/premiumStoreCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "ui/panels/loading.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

namespace {
constexpr int64_t goldPack = 1002, gold = 450;

class Purchase : public testing::TestWithParam<engine::Platform> {
protected:
    Purchase() { begin("player"); }
    ~Purchase() override { phone.stop(); }

    /// The client anew, as after it was killed: the store and the realm remember.
    void begin(const std::string& account) {
        phone.start(GetParam());
        MyApp::run({.engine = {.language = "en"}, .playerFolder = folder, .realm = {.clockByHand = true}, .account = account});
        play::wait(2);
    }
    static int64_t owned() { return ownCount(gIDDef::GOLD); }
    void buy() {
        paymentManager::ready2Pay(goldPack);
        play::wait(2);
    }
    bool isFinished() const {
        return phone.count(GetParam() == engine::Platform::Ios ? "IAPHelper.script2FinishTransaction"
                                                               : "AndroidPayment.postBackToConsume") > 0;
    }
    /// The realm's answers are lost until the next login.
    static void loseAnswers() { VeskDRemoveMessageByTarget(engine::ownerKey("paymentManager")); }
    const char* buying() const { return GetParam() == engine::Platform::Ios ? "script2Buy" : "toBuy"; }

    std::string folder = testing::TempDir() + "player";
    SimulatedPhone& phone = SimulatedPhone::running();
};

TEST_P(Purchase, GoldComesOnceHoweverOftenTheStoreSaysSo) {
    const int64_t before = owned();
    phone.behave(buying(), SimulatedPhone::Twice);
    buy();
    EXPECT_EQ(owned(), before + gold);
    EXPECT_TRUE(isFinished());
    EXPECT_TRUE(paymentManager::popAllPayFromLocal().empty());
    buy();
    EXPECT_EQ(owned(), before + 2 * gold) << "the next one is a purchase of its own";
}

TEST_P(Purchase, OneThatWasInterruptedIsFinishedForWhomPaid) {
    const int64_t before = owned();
    phone.behave(buying(), SimulatedPhone::Never);
    buy();
    EXPECT_EQ(owned(), before);
    ASSERT_EQ(paymentManager::popAllPayFromLocal().size(), 1u);

    begin("somebody else");
    const int64_t others = owned();
    play::wait(2);
    EXPECT_EQ(owned(), others);
    EXPECT_FALSE(isFinished());

    begin("player");
    EXPECT_EQ(owned(), before + gold);
    EXPECT_TRUE(isFinished());
    begin("player");
    EXPECT_EQ(owned(), before + gold);
    EXPECT_FALSE(isFinished()) << "nothing is left to finish";
}

/// Before and after each call to the phone the client is killed once, by a signal that it can't hear of.
TEST_P(Purchase, KilledAtAnyMomentItIsFinishedForWhomPaid) {
    testing::GTEST_FLAG(death_test_style) = "threadsafe";  // each client is a process of its own
    if (!getenv("PURCHASE_FOLDER")) setenv("PURCHASE_FOLDER", folder.c_str(), 1);
    const std::string folders = getenv("PURCHASE_FOLDER");
    const auto buyUntil = [&](int moment) {
        folder = folders + std::to_string(moment);
        begin("player");
        phone.watch([&] {
            if (moment-- == 0) raise(SIGKILL);
        });
        buy();
        _exit(isFinished() ? 0 : 1);
    };
    int moments = 0;
    for (bool isDone = false; !isDone && !HasFailure(); moments += !isDone)
        EXPECT_EXIT(
            buyUntil(moments), [&](int status) { return (isDone = status == 0) || testing::KilledBySignal(SIGKILL)(status); }, "");
    unsetenv("PURCHASE_FOLDER");
    ASSERT_GE(moments, 8);

    int delivered = 0;
    for (int moment = 0; moment < moments; ++moment) {
        folder = folders + std::to_string(moment);
        engine::setPlayerFolder(folder);
        const bool isPaid = engine::readFile("phone/store.json").value_or("[]") != "[]";
        begin("somebody else");
        const int64_t before = owned();
        play::wait(1);
        EXPECT_EQ(owned(), before) << moment;
        begin("player");
        const int64_t came = owned() - before;
        delivered += came == gold;
        EXPECT_TRUE(came == gold || (!isPaid && came == 0)) << moment << ": " << came;
        EXPECT_TRUE(paymentManager::popAllPayFromLocal().empty()) << moment;
        buy();
        EXPECT_EQ(owned(), before + came + gold) << moment << ": he can buy again";
    }
    EXPECT_GT(delivered, 0);
}

TEST_P(Purchase, ARefusedPaymentLeavesNothingBehind) {
    std::vector<PurchaseEnd> ends;
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(engine::ownerKey("test"), [&](auto& m) { ends.push_back(m.data); });
    phone.behave(buying(), SimulatedPhone::Refuse);
    buy();
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_FALSE(ends[0].result);
    EXPECT_EQ(ends[0].rid, goldPack);
    EXPECT_TRUE(paymentManager::popAllPayFromLocal().empty());
    phone.behave(buying(), SimulatedPhone::Once);
    buy();
    EXPECT_TRUE(ends.back().result) << "it can be tried again";
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

/// Whatever the store says afterwards.
TEST_P(Purchase, APaidPurchaseIsNeverAnnouncedAsFailed) {
    std::vector<bool> ends;
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REFRESH>(engine::ownerKey("test"), [&](auto& m) { ends.push_back(m.data.result); });
    const auto isPaid = [&] {
        return std::ranges::any_of(phone.log(), [](const auto& call) {
            return call.arguments.json().find(gSDKDef::TDonEvent::received_payment) != std::string::npos;
        });
    };
    paymentManager::ready2Pay(goldPack);
    for (int frame = 0; frame < 90; ++frame) {
        play::wait(engine::stepSeconds);
        if (!isPaid()) continue;
        paymentManager::purchaseFailed(*paymentManager::rid2Pid(goldPack));
        paymentManager::storeFailed();
    }
    EXPECT_TRUE(isFinished());
    EXPECT_EQ(ends, std::vector<bool>{true});
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_P(Purchase, AnOfferThatNobodySellsSaysSo) {
    for (const int buyType : {gBuyType::NEW_PRINCE_GIFT, gBuyType::LUCKY_BAG, gBuyType::KINGDOM_GROUPBUY, gBuyType::SERICA}) {
        Realm::running().kingdom<ExtraOffers>().offers = {{.rid = 9, .pid = 99, .isActive = buyType}};
        paymentManager::ready2Pay(9);
        play::wait(0.3f);
        EXPECT_EQ(play::command("text commonPromptTip").text, i18n("purchase_text_unhandled")) << buyType;
        EXPECT_FALSE(paymentManager::isInRecharging()) << buyType;
        play::wait(4);
    }
    EXPECT_EQ(phone.count(GetParam() == engine::Platform::Ios ? "IAPHelper.script2Buy" : "AndroidPayment.toBuy"), 0)
        << "nobody pays for nothing";
}

TEST_P(Purchase, AMonthlyCardLastsAMonthAndIsAdded) {
    constexpr int64_t card = 11485, month = 30 * 86400;
    for (int cards = 1; cards <= 2; ++cards) {
        paymentManager::ready2Pay(card);
        play::wait(2);
        EXPECT_NEAR(double(VeskDGetCtrl<rechargeActivityCtrl>().getRechargeLeftTime(card)), double(cards * month), 10);
    }
}

TEST_P(Purchase, AWeeklyCardLastsAWeek) {
    const auto holds = [] { return VeskDGetCtrl<rechargeActivityCtrl>().checkHasbuyNewWeekcard(); };
    paymentManager::ready2Pay(11485);
    play::wait(2);
    EXPECT_FALSE(holds()) << "that was a monthly one";
    paymentManager::ready2Pay(11486);
    play::wait(2);
    EXPECT_TRUE(holds());
    EXPECT_DOUBLE_EQ(VeskDGetCtrl<premiumStoreCtrl>().getDollor(), 9.98);
    play::command("clock " + std::to_string(7 * 86400));
    EXPECT_FALSE(holds());
}

TEST_P(Purchase, AStoreWithoutATableSellsWhatTheRealmOffers) {
    phone.answer("getChannel", "fa");
    userSDKManager::forgetConstants();
    EXPECT_FALSE(paymentManager::getPaymentBullets(7101005));
    EXPECT_EQ(paymentManager::judgePrice(goldPack, 4.99).text, "۱۷۵،۰۰۰ ریال ");
    const int64_t before = owned();
    buy();
    EXPECT_EQ(owned(), before + gold);
    phone.answer("getChannel", "ar");
    userSDKManager::forgetConstants();
}

TEST_P(Purchase, APaymentThatIsToldLateStillCounts) {
    const int64_t before = owned();
    phone.behave(buying(), SimulatedPhone::Late);
    buy();
    EXPECT_EQ(owned(), before);
    EXPECT_FALSE(paymentManager::isInRecharging());
    play::wait(42);
    EXPECT_EQ(owned(), before + gold);
    EXPECT_TRUE(isFinished());
}

TEST_P(Purchase, ACheckWithoutAnswerCanBeTriedAgain) {
    const std::string method = GetParam() == engine::Platform::Ios ? "IAPHelper.script2Buy" : "AndroidPayment.toBuy";
    const int64_t before = owned();
    loseAnswers();
    buy();
    EXPECT_TRUE(paymentManager::isInRecharging());
    play::wait(30);
    EXPECT_FALSE(paymentManager::isInRecharging());
    paymentManager::start2PostGameServer4FinishTransaction();
    VeskDSendMessage(MESSAGE_PURCHASE_ORDER{goldPack, "late"});
    EXPECT_EQ(phone.count(method), 0) << "nobody waits for it any more";
    buy();
    EXPECT_EQ(phone.count(method), 1);
    EXPECT_EQ(owned(), before + gold);
}

TEST_P(Purchase, WhoGoesBackBeforeTheStoreOpensPaysNothing) {
    const int64_t before = owned();
    play::command("open rechargeView");
    play::command("cheat late 5 rechargeCheckReq");
    buy();
    play::command("back");
    VeskDShowLoading();  // of what he does next
    play::wait(5);
    EXPECT_EQ(owned(), before);
    buy();
    EXPECT_EQ(owned(), before + gold);
}

TEST_P(Purchase, AReceiptWithoutAnswerIsSentAgain) {
    const int64_t before = owned();
    int verified = 0;
    VeskDAddMessage<MESSAGE_PURCHASE_VERIFIED>(engine::ownerKey("test"), [&](auto&) { ++verified; });
    paymentManager::ready2Pay(goldPack);
    play::wait(0.2f);  // the store is asked, not yet paid
    loseAnswers();
    play::wait(2);
    EXPECT_EQ(verified, 1);
    EXPECT_FALSE(isFinished());
    play::wait(30);
    buy();
    EXPECT_EQ(verified, 2) << "the receipt goes first, no second purchase begins";
    paymentManager::start2PostGameServer4FinishTransaction();
    play::wait(1);
    EXPECT_TRUE(isFinished());
    EXPECT_EQ(owned(), before + gold) << "once, however often it was sent";
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_P(Purchase, ARefusedReceiptGoesAgainWithTheNextTap) {
    const int64_t before = owned();
    play::command(GetParam() == engine::Platform::Ios ? "cheat refuse rechargeIOSVerify" : "cheat refuse rechargeGooglePlayVerify");
    buy();
    EXPECT_EQ(owned(), before);
    buy();
    EXPECT_EQ(owned(), before + gold) << "he is not made to pay a second time";
    buy();
    EXPECT_EQ(owned(), before + 2 * gold);
}

TEST_P(Purchase, ALateAnswerToAReceiptEndsThePurchase) {
    const int64_t before = owned();
    play::command(GetParam() == engine::Platform::Ios ? "cheat late 35 rechargeIOSVerify" : "cheat late 35 rechargeGooglePlayVerify");
    buy();
    buy();
    EXPECT_EQ(phone.count(std::string(GetParam() == engine::Platform::Ios ? "IAPHelper." : "AndroidPayment.") + buying()), 1)
        << "whoever sees no gold yet and taps again pays once";
    play::wait(40);
    EXPECT_EQ(owned(), before + gold);
    EXPECT_TRUE(isFinished());
    buy();
    EXPECT_EQ(owned(), before + 2 * gold) << "nothing is left of the first one";
}

TEST_P(Purchase, AGiftShowsTheStoresPriceAsSoonAsItIsThere) {
    const auto shown = [] { return play::command("text Text_nowPrice").text; };
    phone.behave(GetParam() == engine::Platform::Ios ? "script2Req" : "requestForProducts", SimulatedPhone::Late);
    paymentManager::setStorePrice("oasis.tier.99", {});
    paymentManager::init();
    play::command(R"(open castleLevelUpView {"lv": 5, "rid": 7101005})");
    EXPECT_EQ(shown(), "US $0.99");
    play::wait(42);
    EXPECT_EQ(shown(), paymentManager::storePriceOf(7101005).price);
}

/// As without a network.
TEST_P(Purchase, AStoreThatDidNotAnswerIsCalledAgain) {
    const bool isIos = GetParam() == engine::Platform::Ios;
    const auto calls = [&] { return phone.count(isIos ? "IAPHelper.script2Req" : "AndroidPayment.initIabHelp"); };
    const std::pair<const char*, void (*)()> occasions[] = {
        {"a tap on a price", [] { paymentManager::ready2Pay(goldPack); }},
        {"the return to the front", [] { engine::setInFront(false), engine::setInFront(true); }},
        {"a login", [] { play::command("login"); }},
    };
    for (const auto& [name, comes] : occasions) {
        phone.behave(isIos ? "script2Req" : "initIabHelp", SimulatedPhone::Never);
        paymentManager::init();
        play::command("login");
        play::wait(30);
        phone.behave(isIos ? "script2Req" : "initIabHelp", SimulatedPhone::Once);
        const int callsBefore = calls();
        comes(), comes();
        EXPECT_EQ(calls(), callsBefore + 1) << name;
        play::wait(1);
        const int64_t before = owned();
        buy();
        EXPECT_EQ(owned(), before + gold) << name;
    }
}

/// Its store names the purchase by the order, and may tell of a delay before the realm can hear of it.
TEST_P(Purchase, HuaweisStoreSellsTwoOfTheSame) {
    if (GetParam() == engine::Platform::Ios) return;
    phone.answer("getPlatformChannel", "huawei");
    userSDKManager::forgetConstants();
    ASSERT_TRUE(userSDKManager::isHuawei());
    const int64_t before = owned();
    buy();
    buy();
    EXPECT_EQ(owned(), before + 2 * gold);
    EXPECT_TRUE(paymentManager::popAllPayFromLocal().empty());

    const auto isTold = [&] {
        phone.callBack("paymentManager_android_purchaseDelay_huawei");
        play::wait(1);
        return play::command("text commonPromptBox/Text_title").text == i18n("common_text_4622");
    };
    EXPECT_TRUE(isTold());
    phone.answer("getPlatformChannel", "");
    userSDKManager::forgetConstants();
}

TEST_P(Purchase, AStoreThatCameBackTellsItsPricesAnew) {
    if (GetParam() == engine::Platform::Ios) return;
    const int starts = phone.count("AndroidPayment.initIabHelp"), asked = phone.count("AndroidPayment.requestForProducts");
    paymentManager::android::init();
    play::wait(1);
    EXPECT_EQ(phone.count("AndroidPayment.initIabHelp"), starts) << "it runs already";
    EXPECT_EQ(phone.count("AndroidPayment.requestForProducts"), asked + 1);
    phone.callBack("paymentManager_android_onBillingServiceDisconnected");
    phone.callBack("paymentManager_android_onBillingServiceDisconnected");
    play::wait(1);
    EXPECT_EQ(phone.count("AndroidPayment.initIabHelp"), starts + 1);
}

TEST_P(Purchase, AForgedReceiptGivesNothing) {
    const int64_t before = owned();
    const std::string proof = R"({"productId":"oasis.tier.9999","orderId":"forged","developerPayload":"forged"})";
    paymentManager::paid({"oasis.tier.9999", "forged", proof, engine::md5(proof), "forged"});
    play::wait(1);
    EXPECT_EQ(owned(), before);
    EXPECT_FALSE(isFinished());
}

TEST_P(Purchase, WhatHeCannotUseYetIsNotSold) {
    constexpr int64_t auctionTokens = 13508;
    paymentManager::ready2Pay(auctionTokens);
    play::wait(2);
    EXPECT_EQ(phone.count("IAPHelper.script2Buy") + phone.count("AndroidPayment.toBuy"), 0);
    play::command("cheat building 101 6");
    paymentManager::ready2Pay(auctionTokens);
    play::wait(2);
    EXPECT_EQ(ownCount(gIDDef::BORE), 250);
}

TEST_P(Purchase, NoReportCarriesAProof) {
    buy();
    for (const auto& call : phone.log())
        if (call.name == "UserSDKManager.logEvent")
            EXPECT_EQ(call.arguments.json().find("ignature"), std::string::npos) << call.arguments.json();
}

INSTANTIATE_TEST_SUITE_P(Phones, Purchase, testing::Values(engine::Platform::Android, engine::Platform::Ios),
                         [](const auto& phone) { return phone.param == engine::Platform::Ios ? "Ios" : "Android"; });

TEST(PurchasePrices, AmountsAreReadInBothWritings) {
    EXPECT_EQ(paymentManager::readAmount("1.234,56 €"), 1234.56);
    EXPECT_EQ(paymentManager::readAmount("US$1,234.56"), 1234.56);
    EXPECT_FALSE(paymentManager::readAmount("free"));
    EXPECT_EQ(paymentManager::bazzer_exchange2IRR(1.4), "۴۹،۹۹۰");
    EXPECT_EQ(paymentManager::bazzer_exchange2IRR(1.49), "۵۲،۱۵۰");
    EXPECT_EQ(paymentManager::ko_judgePrice(0.5).text, "600KRW");
    EXPECT_EQ(paymentManager::getRealPriceLog(0, 4.99).text, "-false-nil-US $4.99-?\?\?-nil");
    EXPECT_EQ(paymentManager::calculateDiscount(0, "free", 2, 9.99).find("99"), std::string::npos) << "no invented price";
    EXPECT_EQ(paymentManager::calculateDiscount(0, "US $4.99", 2, 9.98), "US $9.98");
}
}  // namespace
