#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/records/league.h"
#include "engine/object/fn.h"

class baseView;
namespace engine {
class Markup;
class Text;
}  // namespace engine

/// What the league's screens have in common.
namespace leagueEntry {
/// Tells what stands in the player's way; else the screen waits until he is there. It ends its waiting on
/// MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL.
void enter(baseView& screen);
/// Whoever has wounded soldiers may not enter, and reads so before.
bool hasWounded();
engine::Markup woundedWarning();
/// Leads to the hospital, unless all are being healed there.
void heal();
/// So does a tap on that line, while it warns of wounded soldiers.
void healByTap(engine::Text& line);
/// Leads to the times of the regular season's battles, if the player may choose one for a legion.
void chooseTime();
/// One of his alliance's legions can take part in the running round.
bool canChooseTime();
/// One isn't signed up yet. Once his own legion is, only those count that he may sign up.
bool hasLegionLeft(bool isRegular);
/// What keeps these from it.
std::string whyNoTime(const std::vector<Legion>& legions);
/// Makes a link of the label.
void showLink(engine::Text& label, std::string_view key, engine::Fn<> tapped);
/// What the player has earned of the shop's points this month, and the most there is.
std::string monthlyPoints(int seasonType, std::string_view words = "allianceWar_shopPoint_limit_desc");
/// The help centre's pages about the league; on a desktop, what the battle is about and what brings points.
void showRules();
/// Likewise, with who takes part in the playoffs.
void showPlayoffRules();
/// "[ABC] Desert Wolves#10", a player's name likewise; what is missing reads "none".
std::string nameOfLegion(const std::string& abbr, const std::string& name, std::optional<int64_t> kid = {});
}  // namespace leagueEntry
