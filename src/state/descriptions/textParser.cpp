/*
 * Turns what the server sends as a typed value into words for the screen. parseValue reads the
 * kind and picks the reader or formatter for it, and parseValues does this for each field of a
 * record, so that a text can fill its braces. Nothing is kept between calls; names come from the
 * readers of items, buildings, armies, heroes and the like. The player's name is put together
 * apart from this, from its tag, nickname and kingdom.
 */
#include "state/descriptions/textParser.h"

#include "base/constants/textParserDef.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/equipDesRead.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroltCtrl.h"

using engine::Value;

// Text comes first, then a number; a value that has neither, such as a missing field, gives an
// empty string.
static std::string plainText(const Value& value) {
    if (value.text()) return VeskCheckUtf8String(*value.text());
    return value.number() ? numberText(*value.number()) : std::string();
}

std::string textParser::parseValue(const Value& value) {
    using namespace gTextAttrType;
    const auto type = value["trtype"].whole();
    if (!type) return plainText(value);
    const Value &id = value["trid"], &shown = value["trvalue"];
    // Amounts are looked for in trvalue first and names in trid first, each falling back on the
    // other field, so a kind with one operand may come in either. With trid 7 and trvalue 3, an
    // itemcount names item 7 and counts 3; with trid 7 alone, both are 7. What is no whole number
    // counts as 0.
    const int64_t number = (shown.isNothing() ? id : shown).whole().value_or(0);
    const int64_t named = (id.isNothing() ? shown : id).whole().value_or(0);
    const auto withQuality = [&](const std::string& name, const std::string& quality) { return name + " (" + quality + ")"; };
    switch (*type) {
        case textkey:
            return i18n(plainText(shown.isNothing() ? id : shown));
        case numbert:
            return formatnumberthousands(number);
        case numberu:
            return VeskDConvertNumberWithUnit(double(number));
        case item:
            return publicRead::getName(named);
        case itemcount:
        case itemcount_t:
            return publicRead::getName(named) + " " + timesText(number);
        case timesec:
            return VeskDConvertSecondToString(double(number));
        case timeday:
            return durationInWords(number);
        case timeyear:
            return VeskDConvertTimeToYear(number);
        case timesys:
            return utcTimeText(number);
        case buildid:
            return buildDescribeRead::getName(named);
        case soldierid:
            return armyDesRead::getName(named);
        case technologyid:
            return collegeDesRead::getName(named);
        case petid:
            return petDesRead::getName(named);
        case rechargeid:
        case alliance_recharge_gift_id:
            return featureName("offer", named);
        case heroid:
            return i18n(heroltCtrl::getHeroName(named));
        case heroquality:
            return heroltCtrl::getHeroQuality2Word(int(number));
        case heroid_with_quality:
            return withQuality(i18n(heroltCtrl::getHeroName(named)), heroltCtrl::getHeroQuality2Word(int(number)));
        case equipid:
            return publicRead::getName(named);
        case equipquality:
            return equipDesRead::getQualityName(int(number));
        case equipid_with_quality:
            return withQuality(publicRead::getName(named), equipDesRead::getQualityName(int(number)));
        default:
            return plainText(shown.isNothing() ? id : shown);  // names of players and alliances too
    }
}

std::vector<TextParameter> textParser::parseValues(const Value& values) {
    std::vector<TextParameter> named;
    for (const auto& [name, value] : values.fields()) named.emplace_back(std::string_view(name), parseValue(value));
    return named;
}

std::string textParser::formatPlayerName(const std::string& allianceAbbr, const std::string& nickName, int64_t kid) {
    // The leading :: is needed: without it the lookup stops at this namespace's own function,
    // which takes three arguments.
    const std::string name = ::formatPlayerName(allianceAbbr, nickName);
    // Kingdom 0 means that none is to be shown, so the name stays as it is.
    return kid ? serviceFunctions::getKingdomFormatName(name, kid) : name;
}
