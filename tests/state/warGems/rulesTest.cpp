/*
 * Checks what requests about war gems cost, bring and refuse, written as tables that the RuleBook
 * fixture runs. checkFigures first compares how many gems the lord holds after certain commands.
 * Then the city, the lord and his stores are raised and the gem answers are registered as sources
 * of refusals. The rows of check build on that setup, so it has to come before them.
 */
#include "app/constdef/gameIDDef.h"
#include "app/constdef/warGemDef.h"
#include "app/records/heroes.h"
#include "state/items/possessions.h"
#include "state/ruleBook.h"
#include "state/warGems/warGemCtrl.h"

TEST_F(RuleBook, OfWarGems) {
    // Gives back a function that counts when it is called, not now, because a row's commands have
    // to run first.
    const auto held = [](ItemId gem) { return [=] { return ownCount(gem); }; };
    checkFigures({{"rubies that the first smithy brings", held(12000101), {{"city 9", 0}, {"city 9; building 115 1", 2}}},
                  {"sapphires", held(12000501), {{"city 10", 2}}},
                  {"topazes", held(12000301), {{"city 10", 1}}},
                  {"emeralds", held(12000701), {{"city 10", 1}}}});
    // High enough for the rows to reach the rule they are about. Rows about a limit set the lord
    // or a building themselves, just below it and just on it, as with lord 25 and lord 26.
    client->command("cheat city 130 60");
    client->command("cheat lord 30");
    for (const ItemId id : {gIDDef::MITHRIL, gIDDef::GOLD}) client->realm().give(id, 100'000);
    // These requests report a refusal in the err field of their own answers, so those fields are
    // named here.
    alsoRefusedBy(&MESSAGE_UI_WARGEM_MOUNT_RSP::err);
    alsoRefusedBy(&MESSAGE_UI_WARGEM_DISMOUNT_RSP::err);
    alsoRefusedBy(&MESSAGE_UI_WARGEM_REPLACE_RSP::err);
    alsoRefusedBy(&MESSAGE_UI_WARGEM_MERGE_RSP::err);
    auto& gems = VeskDGetCtrl<warGemCtrl>();
    // Bases of two gem families. Base plus level gives the id, so ruby + 4 is a ruby of level 4.
    constexpr ItemId ruby = 12000100, sapphire = 12000300;
    // A row holds a name, the commands that prepare it, the request, the expected results and,
    // where needed, variants of the setup. "after 2" tells what follows two successes: a merger to
    // level 4 takes two of the five rubies, so the third finds only one. A result led by a stock,
    // such as "1 Ruby", starts from that stock. Mergers to level 5 take three, so 11 rubies bring
    // 3 and leave 2. Changing to an empty panel pays 2,000 Mithril for each of five gems of level
    // 3, 10,000 together.
    check({
        {"a merger",
         "gems 5 3",
         [&] { gems.reqMergeInBag(ruby + 4); },
         {"-2 Ruby, +1 Ruby; after 2: You don't have enough of it.", "1 Ruby: You don't have enough of it."}},
        {"all at once",
         "gems 11 4",
         [&] { gems.reqMergeAllInBag(ruby + 5); },
         {"-9 Ruby, +3 Ruby; after 1: You don't have enough of it.", "8 Ruby: -6 Ruby, +2 Ruby"}},
        {"a gem in its hole",
         "gems 5 3",
         [&] { gems.reqMountInPanel(1, ruby + 3, 0, 2); },
         {"-1 Ruby; after 1: That can't be done now.", "0 Ruby: You don't have enough of it."}},
        {"one of another colour", "gems 5 3", [&] { gems.reqMountInPanel(1, sapphire + 3, 0, 2); }, {"That can't be done now."}},
        {"a better one",
         "gems 1 3; gems 1 4; inlayGems 2 3",
         [&] { gems.ReqReplaceToPanel(1, 0, 2, ruby + 4); },
         {"-2000 Mithril, +1 Ruby, -1 Ruby; after 1: That can't be done now.", "1999 Mithril: You don't have enough resources.",
          "0 Ruby: You don't have enough of it."}},
        {"the same one", "gems 2 3; inlayGems 2 3", [&] { gems.ReqReplaceToPanel(1, 0, 2, ruby + 3); }, {"That can't be done now."}},
        {"none",
         "gems 1 3; inlayGems 2 3",
         [&] { gems.reqDismountFromPanel(1, 0, 2); },
         {"-2000 Mithril, +1 Ruby; after 1: That can't be done now.", "1999 Mithril: You don't have enough resources."}},
        {"a merger in its hole",
         "gems 5 3; inlayGems 2 3",
         [&] { gems.reqMergeInPanel(0, 2); },
         {"-1 Ruby; after 1: You don't have enough of it.", "0 Ruby: You don't have enough of it."}},
        {"one of the best", "gems 5 10; inlayGems 2 10", [&] { gems.reqMergeInPanel(0, 2); }, {"That can't be done now."}},
        {"a second panel",
         "gems 5 3; inlayGems 5 3",
         [&] { gems.reqActivePanel(2); },
         {"-10000 Mithril, +1 Ruby, +1 Topaz, +1 Sapphire, +1 Emerald, +1 Amethyst; after 1: That can't be done now.",
          "9999 Mithril: You don't have enough resources.", "lord 5: You don't meet the requirements yet.",
          "lord 6: -10000 Mithril, +1 Ruby, +1 Topaz, +1 Sapphire, +1 Emerald, +1 Amethyst"},
         "lord 5; lord 6"},
        {"a plan given up", "", [&] { gems.reqClearPanel(2); }, {"free", "lord 5: You don't meet the requirements yet."}, "lord 5"},
        {"a plan for the last panel",
         "gems 5 3",
         [&] { gems.reqMountInPanel(6, ruby + 3, 0, 2); },
         {"free; after 1: That can't be done now.", "lord 25: You don't meet the requirements yet.", "lord 26: free"},
         "lord 25; lord 26"},
        {"for one after it",
         "lord 70; gems 5 3",
         [&] { gems.reqMountInPanel(7, ruby + 3, 0, 2); },
         {"You don't meet the requirements yet."}},
        {"for one before the first",
         "gems 5 3",
         [&] { gems.reqMountInPanel(0, ruby + 3, 0, 2); },
         {"You don't meet the requirements yet."}},
        {"one gem in two holes of a plan",
         "gems 1 3",
         [&, level = 0]() mutable {
             // The first call plans hole 2 of level 0, the later ones hole 1 of level 2, since the
             // mutable lambda keeps level between calls. Asking for the same hole again would be
             // refused because it is full, not for want of a second gem.
             gems.reqMountInPanel(2, ruby + 3, level, level ? 1 : 2);
             level = 2;
         },
         {"free; after 1: You don't have enough of it."}},
        {"the panel in use", "", [&] { gems.reqClearPanel(1); }, {"That can't be done now."}},
        {"a hole that isn't open",
         "gems 5 3",
         [&] { gems.reqMountInPanel(1, ruby + 3, 9, 2); },
         {"-1 Ruby; after 1: That can't be done now.", "0 Ruby: You don't have enough of it.", "building 301 120: -1 Ruby",
          "building 301 119: You don't meet the requirements yet."},
         "building 301 120; building 301 119"},
        {"an enchantment",
         "gemStones 3",
         [&] { gems.reqEnchantedAdd(2, 0, 1); },
         {"-1 Red Enchanting Stone; after 3: You don't have enough of it.", "0 Red Enchanting Stone: You don't have enough of it.",
          "building 301 130 0: You don't meet the requirements yet."},
         "building 301 130 0"},
        {"its strength",
         "gemStones 3 10000; inlayGems 2 3",
         [&] { gems.reqEnchantedStrength(2, 0, 1, 1); },
         {"-20 Essence of Power ... -1460 Essence of Power; after 17: You don't have enough resources.",
          "19 Essence of Power: You don't have enough resources."}},
        {"four levels",
         "gemStones 3 10000; inlayGems 2 3",
         [&] { gems.reqEnchantedStrength(2, 0, 1, 4); },
         {"-200 Essence of Power ... -4280 Essence of Power; after 4: You don't have enough resources.",
          "199 Essence of Power: You don't have enough resources."}},
        {"one in the fifth slot", "gemStones 3", [&] { gems.reqEnchantedAdd(2, 0, 5); }, {"That can't be done now."}},
        {"strength without an enchantment",
         "gemStones 3 10000",
         [&] { gems.reqEnchantedStrength(2, 0, 1, 1); },
         {"That can't be done now."}},
        {"a colour that this hole can't take", "", [&] { gems.reqChangeHoleColor(0, 2, 4); }, {"That can't be done now."}},
        {"another colour",
         "",
         [&, colour = 0]() mutable { gems.reqChangeHoleColor(0, 3, ++colour % 2 ? 1 : 2); },
         {"-200 Gold", "199 Gold: You don't have enough gold.", "building 301 59: You don't meet the requirements yet.",
          "building 301 60: -200 Gold"},
         "building 301 59; building 301 60"},
    });
}
