#include "state/alliance/allianceQuery.h"

#include "base/constants/wholeDefine.h"
#include "base/text/folding.h"
#include "base/text/textRules.h"
#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/settings.h"
#include "state/alliance/rules/standing.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/lords.h"
#include "state/latestOnly.h"
#include "state/realm/existing.h"

namespace {
constexpr size_t alliancesOnAPage = 10;
int allianceLists = 0, inviteLists = 0;   // asked for
std::map<std::string, int> cardsAskedBy;  // each screen, which shows one at a time
constexpr int64_t candidatesOnAPage = 20;

struct ListFilter {
    std::vector<int> languages;
    std::optional<bool> isFull, isMet;

    bool admits(const Realm& realm, const AllianceRecord& alliance) const {
        return (languages.empty() || std::ranges::count(languages, alliance.language)) &&
               (!isFull || isFull == ::isFull(realm, alliance.aid)) && (!isMet || isMet == meetsConditionsOf(realm, realm.uid(), alliance));
    }
};

/// Alliances that would take the player come first, and of equals the stronger.
std::vector<int64_t> listAlliances(const Realm& realm, const ListFilter& filter) {
    std::vector<std::tuple<bool, int64_t, int64_t>> ranked;
    for (const int64_t aid : alliancesOf(realm, kingdomOf(realm, realm.uid())))
        if (aid != allianceIdOf(realm, realm.uid()) && filter.admits(realm, existing(findAlliance(realm, aid))))
            ranked.emplace_back(!checkAdmission(realm, realm.uid(), aid), allianceCardOf(realm, aid)->totalBattle, aid);
    std::ranges::sort(ranked, std::greater());
    std::vector<int64_t> aids;
    for (const auto& [isOpen, power, aid] : ranked) aids.push_back(aid);
    return aids;
}

std::vector<PlayerCard> inviteCandidates(const Realm& realm, const std::optional<std::string>& name,
                                         const std::optional<std::string>& playerId) {
    const int64_t kid = kingdomOf(realm, realm.uid());
    std::vector<PlayerCard> cards;
    for (const Uid lord : name ? searchLords(realm, *name, kid) : lordsOf(realm, kid))
        if (!allianceIdOf(realm, lord) && (!playerId || wholeNumber(*playerId) == lord)) cards.push_back(cardOf(realm, lord));
    std::ranges::stable_sort(cards, std::greater(), &PlayerCard::totalFc);
    return cards;
}
}  // namespace

void allianceQuery::reqAllianceList(int language) { reqAllianceListByCondition({language}, {}, {}); }

void allianceQuery::reqAllianceListByCondition(const std::vector<int>& languageList, std::optional<bool> isFullMember,
                                               std::optional<bool> isAllianceClaim) {
    ListFilter filter{languageList, isFullMember, isAllianceClaim};
    std::erase(filter.languages, gLanguage::ALL);
    request("reqAllianceList", {}, latestOnly(allianceLists, [filter](Realm& realm) {
                realm.afterSaving([aids = listAlliances(realm, filter)] {
                    allianceQuery& query = VeskDGetCtrl<allianceQuery>();
                    query.listed_ = aids;
                    query.received_.clear();
                    query.sent_ = 0;
                    query.receivePage();
                });
                realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS{gErrDef::Err_None});
                return gErrDef::Err_None;
            }));
}

void allianceQuery::reqAllianceListByIndex(int startIndex) {
    request("reqAllianceListByIndex", {startIndex}, unlessOvertaken(allianceLists, [=](Realm& realm) {
                realm.afterSaving([=] {
                    allianceQuery& query = VeskDGetCtrl<allianceQuery>();
                    if (startIndex > std::ssize(query.received_)) query.receivePage();
                });
                realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS{gErrDef::Err_No_More_Data});
                return gErrDef::Err_None;
            }));
}

void allianceQuery::receivePage() {
    for (const size_t end = std::min(sent_ + alliancesOnAPage, listed_.size()); sent_ < end; ++sent_)
        if (auto alliance = describeAlliance(realm(), listed_[sent_])) received_.push_back(std::move(*alliance));
}

allianceQuery::Pages allianceQuery::getAllianceList(int startIndex) const {
    const auto first = received_.begin() + std::clamp<int64_t>(startIndex - 1, 0, std::ssize(received_));
    return {{first, received_.end()}, sent_ < listed_.size()};
}

void allianceQuery::reqAllianceByName(const std::string& text) {
    request("reqAllianceByName", {}, latestOnly(allianceLists, [wanted = foldedText(text)](Realm& realm) {
                const auto holdsText = [&](const std::string& name) { return foldedText(name).find(wanted) != std::string::npos; };
                std::vector<Alliance> found;
                for (const int64_t aid : alliancesOf(realm, kingdomOf(realm, realm.uid())))
                    if (const AllianceRecord& each = existing(findAlliance(realm, aid)); holdsText(each.fullName) || holdsText(each.abbr))
                        found.push_back(*describeAlliance(realm, aid));
                realm.afterSaving([found] { VeskDGetCtrl<allianceQuery>().found_ = found; });
                realm.post(MESSAGE_ALLIACNE_SEARCH_ALLIANCE_LIST_SUCCESS{});
                return gErrDef::Err_None;
            }));
}

void allianceQuery::reqAllianceByID(int64_t aid, const ClientData& clientData) {
    request("reqAllianceByID", {aid}, latestOnly(cardsAskedBy[clientData.from], [=](Realm& realm) -> ErrCode {
                const std::optional<Alliance> alliance = describeAlliance(realm, aid);
                const ErrCode err = alliance ? gErrDef::Err_None : gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
                realm.post(MESSAGE_ALLIANCE_REQ_INFO_BACK{alliance, err, clientData});
                if (err) realm.post(MESSAGE_ALLIANCE_REQ_INFO_FAIL_BACK{err, clientData});
                return err;
            }));
}

void allianceQuery::reqMemberList(int64_t aid) {
    request("reqMemberList", {aid}, [=](Realm& realm) {
        if (!findAlliance(realm, aid)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
        realm.post(MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}

void allianceQuery::reqApplyList(int64_t aid) { request("reqApplyList", {aid}, answerMember<MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS>); }

void allianceQuery::queryAllianceInviteList(int64_t aid, int64_t index, const std::optional<std::string>& name,
                                            const std::optional<std::string>& playerId) {
    request("queryAllianceInviteList", {aid, index}, latestOnly(inviteLists, [=](Realm& realm) {
                if (!aid || aid != allianceIdOf(realm, realm.uid())) return allianceErrors::notMember;
                const std::vector<PlayerCard> cards = inviteCandidates(realm, name, playerId);
                const int64_t first = std::clamp<int64_t>(index - 1, 0, std::ssize(cards)),
                              end = std::min(first + candidatesOnAPage, std::ssize(cards));
                PlayerPage page{.uinfolist = {cards.begin() + first, cards.begin() + end}};
                // Only now, so that an invitation between two pages shifts no index.
                std::erase_if(page.uinfolist, [&](const PlayerCard& card) { return holdsInvitationFor(realm, aid, card.uid); });
                if (end < std::ssize(cards)) page.nextindex = end + 1;
                realm.post(MESSAGE_ALLIACNE_GET_INVITE_LIST_SUCCESS{std::move(page)});
                return gErrDef::Err_None;
            }));
}

ErrCode allianceQuery::reqCheckAllianceName(std::string_view text) const {
    return checkAllianceName(realm(), text, allianceIdOf(realm(), realm().uid()));
}
ErrCode allianceQuery::reqCheckAllianceAbbr(std::string_view text) const {
    return checkAllianceAbbr(realm(), text, allianceIdOf(realm(), realm().uid()));
}
