#include <gtest/gtest.h>

#include "app/common/phone/paymentManager.h"
#include "app/common/phone/simulatedPhone.h"
#include "app/common/phone/userSDKManager.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/purchases.h"
#include "app/testClient.h"
#include "engine/store/files.h"

namespace {
constexpr int64_t goldPack = 1002, gold = 450;

class Purchase : public testing::TestWithParam<engine::Platform> {
protected:
    Purchase() { begin("player"); }
    ~Purchase() override { phone.stop(); }

    /// The client anew, as after it was killed: the store and the realm remember.
    void begin(const std::string& account) {
        phone.start(GetParam());
        MyApp::start({.engine = {.language = "en"}, .playerFolder = folder, .realm = {.clockByHand = true}, .account = account});
        play::wait(2);
    }
    static int64_t owned() { return countOf(Realm::running(), gIDDef::GOLD); }
    void buy() {
        paymentManager::ready2Pay(goldPack);
        play::wait(2);
    }
    bool isFinished() const { return phone.count(GetParam() == engine::Platform::Ios ? "IAPHelper.script2FinishTransaction" : "AndroidPayment.postBackToConsume") > 0; }
    const char* buying() const { return GetParam() == engine::Platform::Ios ? "script2Buy" : "toBuy"; }

    std::string folder = testing::TempDir() + "purchase-" + std::to_string(getpid()) + "-" + paymentManager::createOrderID();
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

TEST_P(Purchase, AForgedReceiptGivesNothing) {
    const int64_t before = owned();
    const std::string proof = R"({"productId":"oasis.tier.9999","orderId":"forged","developerPayload":"forged"})";
    paymentManager::paid({"oasis.tier.9999", "forged", proof, engine::md5(proof), "forged"});
    play::wait(1);
    EXPECT_EQ(owned(), before);
    EXPECT_FALSE(isFinished());
}

TEST_P(Purchase, NoReportCarriesAProof) {
    buy();
    for (const auto& call : phone.log())
        if (call.name == "UserSDKManager.logEvent") EXPECT_EQ(call.arguments.json().find("ignature"), std::string::npos) << call.arguments.json();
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
    EXPECT_EQ(paymentManager::calculateDiscount(0, "free", 2, 9.99).find("99"), std::string::npos) << "no invented price";
}
}  // namespace
