#pragma once
#include "base/settings.h"
#include "state/kingdom/alliances.h"

namespace Config {
inline constexpr Setting<int64_t> allianceInfoView_applyTime{"Game:allianceInfoView:applyTime~integer", engine::Scope::Player};
}  // namespace Config

// Every way into an alliance, for the player and for the lords whom the realm plays.

/// Who wants to join an alliance, and whom it wants. By its aid.
struct Recruiting {
    static constexpr std::string_view name = "allianceRecruiting";
    std::vector<Uid> applicants;  // the oldest first
    std::map<Uid, Uid> invited;   // and by whom
    KEPT(applicants, invited)
};

/// A lord's side of it.
struct AllianceSeeker {
    static constexpr std::string_view name = "allianceSeeker";
    int64_t appliedTo = 0;
    bool hasBeenMember = false;
    std::vector<int64_t> left;  // alliances in which he was; they know him
    int64_t expelledFrom = 0;   // the last that he had to leave: who is simulated comes back only when it invites him
    KEPT(appliedTo, hasBeenMember, left, expelledFrom)
};

std::vector<Uid> invitedBy(const Realm& realm, int64_t aid);
bool holdsInvitationFor(const Realm& realm, int64_t aid, Uid lord);
int applicantsAwaiting(const Realm& realm, Uid officer);                               // 0 where he has no say
bool meetsConditionsOf(const Realm& realm, Uid lord, const AllianceRecord& alliance);  // castle and power
/// Why it wouldn't take him now, were he to join or apply.
ErrCode checkAdmission(const Realm& realm, Uid lord, int64_t aid);

struct AllianceCharter {
    std::string name, abbr, slogan;
    std::optional<int> language;
};
int64_t foundingPriceFor(const Realm& realm, Uid lord);  // in gold
ErrCode createAlliance(Realm& realm, Uid lord, const AllianceCharter& charter);

ErrCode joinAlliance(Realm& realm, Uid lord, int64_t aid);
ErrCode applyToAlliance(Realm& realm, Uid lord, int64_t aid);
ErrCode cancelApplication(Realm& realm, Uid lord, int64_t aid);
/// He joins or applies, as it asks.
ErrCode seekAdmission(Realm& realm, Uid lord, int64_t aid);

ErrCode acceptApplicant(Realm& realm, Uid officer, Uid applicant);
ErrCode rejectApplicant(Realm& realm, Uid officer, Uid applicant);
ErrCode inviteToAlliance(Realm& realm, Uid officer, Uid lord);
/// For gold; some lords without an alliance come for it.
ErrCode publishInvitation(Realm& realm, Uid officer);
ErrCode whyNoInvitation(const Realm& realm, Uid officer);  // whatever gold he has
