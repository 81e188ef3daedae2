#include "engine/phone/phone.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/store/files.h"

namespace engine {
namespace {
TEST(Phone, AnUnregisteredServiceAnswersNothing) {
    EXPECT_FALSE(ask("radar", "range"));
    provide("radar", [](std::string_view method, const Value& arguments) -> std::optional<Value> {
        if (method == "range") return arguments.value("from", 0) + 5;
        return {};
    });
    EXPECT_EQ(ask("radar", "range", {{"from", 2}}), Value(7));
    EXPECT_FALSE(ask("radar", "colour"));
    provide("radar", nullptr);
    EXPECT_FALSE(ask("radar", "range"));
}

TEST(Phone, OpensWebAddressesOnly) {
    std::vector<std::string> opened;
    provide("browser", [&](std::string_view, const Value& arguments) -> std::optional<Value> {
        opened.push_back(arguments.value("url", ""));
        return true;
    });
    for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "http://a b", "https://", "-x", ""}) openLink(url);
    EXPECT_TRUE(opened.empty());
    openLink("https://example.org/help?lang=ar");
    openLink("HTTP://example.org");
    EXPECT_EQ(opened.size(), 2u);
    provide("browser", nullptr);
}

TEST(Phone, KeepsClipboardAndNotices) {
    Stage stage;
    setClipboard("سالم (10,20)");
    char* text = SDL_GetClipboardText();
    EXPECT_STREQ(text, "سالم (10,20)");
    SDL_free(text);

    ask("notices", "clear");
    ask("notices", "add", {{"key", "build"}, {"text", "a"}, {"seconds", 90}});
    ask("notices", "add", {{"key", "build"}, {"text", "b"}, {"seconds", 60}, {"replace", true}});
    ask("notices", "add", {{"key", "train"}, {"text", "c"}, {"seconds", 30}});
    ask("notices", "remove", {{"key", "train"}});
    const Value pending = ask("notices", "pending").value_or(Value{});
    ASSERT_EQ(pending.items().size(), 1u);
    EXPECT_EQ(pending.items()[0].value("text", ""), "b");
    for (const char* method : {"model", "system", "language", "network", "freeMemory"}) EXPECT_TRUE(ask("device", method)) << method;
}

/// What the phone reports, each record under its call's name.
struct Heard {
    std::map<std::string, std::vector<std::string>> calls;
    Heard() {
        for (const char* name : {"voiceCapture", "voiceRecorded", "voiceUploaded", "voiceFetched", "voicePlaying"})
            onPhone(name, [this, name](const std::string& text) { calls[name].push_back(text); });
    }
    ~Heard() {
        for (const auto& [name, texts] : calls) onPhone(name, nullptr);
    }
    Value last(const std::string& name) { return calls[name].empty() ? Value{} : Value::parse(calls[name].back()).value_or(Value{}); }
    int ends(const std::string& name) {
        return int(std::count_if(calls[name].begin(), calls[name].end(),
                                 [](const std::string& text) { return Value::parse(text)->value("decibel", 0.0) == -1; }));
    }
};

TEST(Voice, AClipIsRecordedSentFetchedAndPlayed) {
    setPlayerFolder(testing::TempDir());
    Stage stage;
    Heard heard;
    const auto wait = [&](auto done) {
        for (int i = 0; i < 600 && !done(); ++i) stage.steps();
    };

    ask("voice", "record");
    stage.steps(120);
    EXPECT_GE(heard.calls["voiceCapture"].size(), 15u);
    ask("voice", "stop");
    EXPECT_TRUE(heard.calls["voiceRecorded"].empty()) << "results come in a later step";
    stage.steps();
    ASSERT_EQ(heard.calls["voiceRecorded"].size(), 1u);
    EXPECT_EQ(heard.ends("voiceCapture"), 1);
    const std::string clip = heard.calls["voiceRecorded"][0];
    EXPECT_NEAR(ask("voice", "length", {{"clip", clip}})->number().value_or(0), 2, 0.2);

    ask("voice", "upload", {{"clip", clip}});
    stage.steps();
    const std::string remote = heard.last("voiceUploaded").value("remote", "");
    EXPECT_TRUE(heard.last("voiceUploaded").value("done", false));
    ask("voice", "fetch", {{"clip", remote}});
    stage.steps();
    const std::string fetched = heard.last("voiceFetched").value("clip", "");
    ask("voice", "play", {{"clip", fetched}});
    wait([&] { return heard.ends("voicePlaying") > 0; });
    EXPECT_EQ(heard.ends("voicePlaying"), 1);
    EXPECT_GE(heard.calls["voicePlaying"].size(), 15u);

    ask("voice", "play", {{"clip", fetched}});
    stage.steps(10);
    ask("voice", "play", {{"clip", fetched}});  // again: it ends
    stage.steps(300);
    EXPECT_EQ(heard.ends("voicePlaying"), 2);

    const std::string file = "voice/" + fetched + ".wav", whole = readFile(file).value_or("");
    writeFile(file, whole.substr(0, whole.size() / 8));
    ask("voice", "play", {{"clip", fetched}});
    stage.steps(60);
    EXPECT_EQ(heard.ends("voicePlaying"), 3) << "the clip is not kept in memory, so the shorter file is read";

    ask("voice", "record");
    stage.steps(20);
    ask("voice", "cancel");
    ask("voice", "upload", {{"clip", "../settings"}});
    stage.steps(2);
    EXPECT_EQ(heard.calls["voiceRecorded"].size(), 1u) << "a cancelled clip is dropped";
    EXPECT_FALSE(heard.last("voiceUploaded").value("done", true));
}
}  // namespace
}  // namespace engine

TEST(Questions, ThatNobodyAnswersAreLoggedOnce) {
    engine::forgetLog();
    engine::filterLog(2);
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(engine::ask("oracle", "foretell"));
    ASSERT_EQ(engine::recentLog().size(), 1u);
    EXPECT_TRUE(engine::recentLog()[0].ends_with("nobody answers oracle.foretell"));
}
