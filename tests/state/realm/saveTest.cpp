#include "state/realm/save.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/dev/log.h"
#include "state/realm/disk.h"

namespace {
namespace fs = std::filesystem;
using Trouble = Save::Trouble;
using Rows = std::map<std::pair<std::string, int64_t>, std::string>;

/// The save's folder at one moment, as a crash or a player's copy has it.
struct Copy {
    std::string file, log, packed;
};

/// A save with some history: each state has other fields in every row, and a row more than the one before.
struct SaveOnDisk : testing::Test {
    SaveOnDisk() {
        engine::forgetLog();
        for (const auto& [ended, turns] : {std::pair(&early, 100), std::pair(&late, 1), std::pair(&late, 99)}) {
            Save save;
            EXPECT_EQ(save.open(folder, head), Save::State::Open);
            for (int count = 0; count < turns; ++count) advance(save);
            crashed = copy();
            save.close();
            *ended = copy();
        }
    }

    void advance(Save& save) {
        const int turn = int(states.size()) + 1;
        Save::Changes changes{.agenda = {{DueEvent{"comesHome", 100001, turn}, Due{2000 + turn, turn}}}, .time = 1000 + turn};
        if (turn == 1) changes.accounts = {{"player", 100001}};
        Rows rows;
        for (int owner = 1; owner <= turn; ++owner) {
            const size_t length = owner % 20 ? 40 : 9000;  // some need pages of their own
            const std::string fields = std::to_string(turn) + std::string(length, char('a' + (turn + owner) % 26));
            rows[{"city", owner}] = fields;
            changes.parts.push_back({"city", owner, fields});
        }
        EXPECT_TRUE(save.write(changes)) << save.fault();
        states.push_back(std::move(rows));
    }
    Copy copy() const {
        const std::string file = folder + "/kingdom.db";
        return {contentOf(file), contentOf(file + "-wal"), contentOf(file + "-copy.gz")};
    }
    void restore(const Copy& copy) const {
        fs::remove_all(folder);
        fs::create_directories(folder);
        std::ofstream(folder + "/kingdom.db", std::ios::binary) << copy.file;
        if (!copy.log.empty()) std::ofstream(folder + "/kingdom.db-wal", std::ios::binary) << copy.log;
        if (!copy.packed.empty()) std::ofstream(folder + "/kingdom.db-copy.gz", std::ios::binary) << copy.packed;
    }
    /// What goes on at the next start.
    Rows start(bool tellsTrouble = false) {
        Rows found;
        Save save;
        state = save.open(folder, head);
        save.forEachPart([&](auto part, int64_t owner, auto fields) { found[{std::string(part), owner}] = fields; });
        trouble = save.trouble();
        aside = save.setAsideAs();
        if (tellsTrouble) save.forgetMending();
        return found;
    }
    bool isKept(const Copy& damaged) const { return contentOf(aside) == damaged.file && contentOf(aside + "-wal") == damaged.log; }
    size_t filesLeft() const { return size_t(std::distance(fs::directory_iterator(folder), {})); }

    const std::string folder = testing::TempDir() + "realm";
    std::vector<Rows> states;
    Copy early, late, crashed;  // the last one in the middle of play, shortly before it ended as `late`
    Save::Head head;
    Save::State state = Save::State::Open;
    std::optional<Trouble> trouble;
    std::string aside;
};

TEST_F(SaveOnDisk, IsOneWholeFileAfterItsEndAndGoesOnAfterACrash) {
    EXPECT_EQ(late.log, "");
    for (const Copy& left : {late, crashed}) {
        restore(left);
        EXPECT_EQ(start(), states.back());
        EXPECT_EQ(trouble, std::nullopt);
        EXPECT_EQ(head.agenda.size(), states.size());
        EXPECT_EQ(filesLeft(), 2u) << "the file and its copy";
    }
}

/// How many rows are not as they were last.
size_t differences(const Rows& found, const Rows& expected) {
    return size_t(std::ranges::count_if(expected, [&](const auto& row) {
        const auto same = found.find(row.first);
        return same == found.end() || same->second != row.second;
    }));
}

/// A byte of a text may be another one without anybody's notice. With another number of its own the file is one that was put there.
TEST_F(SaveOnDisk, LosesNothingThatItsCopyHasByAChangedByteOfItsFile) {
    constexpr size_t page = 4096, ownNumber = 68;
    int mended = 0;
    for (const Copy& left : {late, crashed}) {
        for (size_t place = 0; place < left.file.size(); place += place < 110 ? 5 : page - 3) {
            if (place / 4 == ownNumber / 4) continue;
            Copy damaged = left;
            damaged.file[place] ^= 0x55;
            restore(damaged);
            const Rows found = start();
            if (state == Save::State::Newer) continue;  // as far as anybody can tell
            EXPECT_LE(differences(found, states.back()), 1u) << place;
            if (!trouble) continue;
            EXPECT_EQ(trouble, Trouble::SaveMended) << place;
            EXPECT_EQ(head.agenda.size(), states.size()) << place;
            EXPECT_TRUE(isKept(damaged)) << place;
            ++mended;
        }
    }
    EXPECT_GT(mended, 10);
}

/// Without a copy, as in the folder of an earlier client. Its first pages lead to all others.
TEST_F(SaveOnDisk, LosesNoMoreThanThePagesThatAreDamaged) {
    constexpr size_t page = 4096, mostOnPage = 50;
    for (const size_t apart : {0, 6})
        for (size_t place = 4; place + apart < late.file.size() / page; ++place) {
            Copy damaged{late.file, "", ""};
            for (const size_t each : {place, place + apart}) damaged.file.replace(each * page, 100, std::string(100, 'x'));
            restore(damaged);
            EXPECT_LE(differences(start(), states.back()), apart ? 2 * mostOnPage : mostOnPage) << place << " " << apart;
            EXPECT_EQ(trouble, Trouble::SaveMended) << place << " " << apart;
            if (!apart) EXPECT_EQ(head.agenda.size(), states.size()) << place;
        }
}

TEST_F(SaveOnDisk, TakesFromAnOlderCopyOnlyWhatItsFileCantTell) {
    constexpr size_t page = 4096;
    restore(late);
    Save save;
    save.open(folder, head);
    EXPECT_TRUE(save.write({.parts = {{"city", 50, {}}}, .agenda = {{DueEvent{"comesHome", 100001, 7}, {}}}, .time = 2000}));
    save.close();
    const Copy left = copy();
    for (size_t place = 4; place < left.file.size() / page; place += 3) {
        Copy damaged{left.file, "", late.packed};
        damaged.file.replace(place * page, 100, std::string(100, 'x'));
        restore(damaged);
        EXPECT_FALSE(start().contains({"city", 50})) << place;
        EXPECT_EQ(head.agenda.size(), states.size() - 1) << place;
        EXPECT_EQ(trouble, Trouble::SaveMended) << place;
    }
}

/// With the next change on its page the wrong name gets into the log.
TEST_F(SaveOnDisk, KeepsTheNameOfARowOfWhichABitChangesInPlay) {
    restore(late);
    Save save;
    save.open(folder, head);
    const std::string file = folder + "/kingdom.db";
    const auto time = fs::last_write_time(file);
    const size_t fields = contentOf(file).find(states.back().at({"city", 7})), name = fields - 1 - std::string("city").size();
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(std::streamoff(name)).write("k", 1);
    fs::last_write_time(file, time);
    states.back()[{"city", 8}] = "changed";
    EXPECT_TRUE(save.write({.parts = {{"city", 8, "changed"}}, .time = 2000}));
    const Copy left = copy();
    save.close();
    restore(left);
    EXPECT_EQ(start(), states.back());
    EXPECT_EQ(trouble, Trouble::SaveMended);
}

/// What a start finds in the folder, and what goes on from it.
struct Found {
    const char* name;
    Copy (*left)(const SaveOnDisk& save);
    Trouble trouble;
    const Rows* (*goesOn)(const SaveOnDisk& save);
};
struct SaveFound : SaveOnDisk, testing::WithParamInterface<Found> {};
constexpr auto nothing = [](const SaveOnDisk&) -> const Rows* { return nullptr; };
constexpr auto newest = [](const SaveOnDisk& save) { return &save.states.back(); };
constexpr auto earlier = [](const SaveOnDisk& save) { return &save.states[99]; };

TEST_P(SaveFound, IsKeptAsItWasAndToldAndGoesOnAsFarAsItCan) {
    const Copy left = GetParam().left(*this);
    restore(left);
    const Rows* expected = GetParam().goesOn(*this);
    EXPECT_TRUE(start() == (expected ? *expected : Rows()));
    EXPECT_EQ(state, Save::State::Open);
    EXPECT_EQ(trouble, GetParam().trouble);
    EXPECT_TRUE(isKept(left));
    EXPECT_TRUE(start(true) == (expected ? *expected : Rows()));
    EXPECT_EQ(trouble, GetParam().trouble) << "nobody was told yet";
    EXPECT_TRUE(isKept(left));
    start();
    EXPECT_EQ(trouble, std::nullopt) << "once is enough";
}

Copy withoutTables(const SaveOnDisk& save) {
    Database empty;
    const std::string file = save.folder + "/empty.db";
    std::ofstream(file).flush();
    EXPECT_TRUE(empty.open(file, Database::Access::Write) && empty.script("PRAGMA journal_mode = WAL"));
    return {contentOf(file), "", ""};
}

/// The last file as another program leaves it that changes a table.
Copy changedBy(const char* sql, const SaveOnDisk& save) {
    Database database;
    save.restore({save.late.file, "", ""});
    EXPECT_TRUE(database.open(save.folder + "/kingdom.db", Database::Access::Write) && database.script(sql));
    database.close();
    return {save.copy().file, "", ""};
}
Copy renamedColumn(const SaveOnDisk& save) { return changedBy("ALTER TABLE parts RENAME fields TO text", save); }
Copy oneColumnMore(const SaveOnDisk& save) { return changedBy("ALTER TABLE parts ADD text TEXT", save); }

INSTANTIATE_TEST_SUITE_P(Each, SaveFound,
                         testing::Values(Found{"AnOlderCopyBesideANewerLog",
                                               [](auto& save) {
                                                   return Copy{save.early.file, save.crashed.log, save.crashed.packed};
                                               },
                                               Trouble::LogSetAside, earlier},
                                         Found{"AnEmptyFileBesideItsLogAndCopy",
                                               [](auto& save) {
                                                   return Copy{"", save.crashed.log, save.crashed.packed};
                                               },
                                               Trouble::SaveMended, newest},
                                         Found{"AnEmptyFile", [](auto&) { return Copy(); }, Trouble::SaveLost, nothing},
                                         Found{"AFileWithoutTables", withoutTables, Trouble::SaveLost, nothing},
                                         Found{"ARenamedColumn", renamedColumn, Trouble::SaveMended, nothing},
                                         Found{"AColumnMore", oneColumnMore, Trouble::SaveMended, newest},
                                         Found{"Rubbish",
                                               [](auto&) {
                                                   return Copy{std::string(9000, 'x'), std::string(9000, 'y'), std::string(9000, 'z')};
                                               },
                                               Trouble::SaveLost, nothing}),
                         [](const auto& each) { return each.param.name; });

TEST_F(SaveOnDisk, WritesNothingIntoACopyThatIsPutBackInPlay) {
    for (const bool isWrittenAgain : {true, false}) {
        restore(late);
        Save save;
        save.open(folder, head);
        advance(save);
        std::ofstream(folder + "/kingdom.db", std::ios::binary) << early.file;
        EXPECT_EQ(isWrittenAgain && save.write({.time = 9}), false);
        save.close();
        EXPECT_EQ(save.trouble(), Trouble::SaveReplaced);
        EXPECT_TRUE(copy().file == early.file);
        EXPECT_TRUE(start() == states[99]);
        EXPECT_EQ(trouble, Trouble::LogSetAside);
    }
}

TEST_F(SaveOnDisk, MayLieElsewhereBehindALink) {
    const std::string elsewhere = testing::TempDir() + "elsewhere";
    restore(crashed);
    fs::remove_all(elsewhere);
    fs::rename(folder, elsewhere);
    fs::create_directory(folder);
    fs::create_symlink(elsewhere + "/kingdom.db", folder + "/kingdom.db");
    EXPECT_EQ(start(), states.back());
    EXPECT_EQ(head.agenda.size(), states.size());
    EXPECT_TRUE(fs::is_symlink(folder + "/kingdom.db"));

    fs::remove_all(elsewhere);
    start();
    EXPECT_EQ(state, Save::State::Unreadable) << "its disk is missing, and no new kingdom begins";
    fs::remove_all(folder);
    fs::create_symlink(elsewhere, folder);
    start();
    EXPECT_EQ(state, Save::State::Unreadable);
    fs::remove(folder);
}

/// Nothing is touched where nothing can be kept aside, nor what a later version has saved.
TEST_F(SaveOnDisk, StaysUntouchedWhenItCantBeMendedOrUnderstood) {
    const auto expectUntouched = [&](const Copy& left, Save::State expected) {
        start();
        EXPECT_EQ(state, expected);
        EXPECT_TRUE(copy().file == left.file && copy().log == left.log);
        EXPECT_EQ(filesLeft(), 2u);
    };
    Copy damaged = late, later = late;
    damaged.file.replace(4096, 4096, std::string(4096, 'x'));
    later.file[63] = 2;  // its PRAGMA user_version
    restore(damaged);
    FullDisk(), expectUntouched(damaged, Save::State::Unreadable);
    fs::permissions(folder, fs::perms(0555));
    WithoutPrivilege(), expectUntouched(damaged, Save::State::Unreadable);
    restore(later);
    expectUntouched(later, Save::State::Newer);
}
}  // namespace
