#include "screens/worldMap/marchLists/targetLook.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/objects/worldMapObject.h"
#include "state/alliance/allianceDesRead.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/heads.h"

namespace {
struct LookRow {
    int type = 0;
    std::string when;  // what else must hold, such as sub=1; the first row that fits counts
    std::string name, picture, head, rowName, rowDefence,
        rowPicture;  // names are texts' keys; without one it is what the map calls it, and - is none
    float scale = 1, x = 0, y = 0;
    bool one = false;
    std::string abbr;  // its alliance stands in front of its name: yes; any: if it has one
    std::string boss;  // the field that says which boss it is; its level stands in front of its name, unless that is its kind on the map

    COLUMNS(type, when, name, picture, scale, x, y, head, one, rowName, rowDefence, rowPicture, abbr, boss)
};
const engine::Table<LookRow> looks("targetLooks");

bool fits(const LookRow& row, const MapEnd& end, int64_t mapId) {
    if (row.type != end.objType) return false;
    const std::string_view when = row.when;
    const size_t sign = when.find('=');
    const std::string_view field = when.substr(0, sign);
    if (field.empty()) return true;
    if (field == "kingStar") return worldMapDefine::isKingStarMapId(mapId);
    if (field == "army") return !end.objId;
    const int64_t value = field == "sub" ? end.subMapType : field == "boss" ? end.bossType : end.objId;
    return sign == when.npos ? value != 0 : std::to_string(value) == when.substr(sign + 1);
}

std::string filled(std::string text, const MapEnd& end) {
    const MapObjectKind* kind = findMapObjectKind(int(end.objType), int(end.subMapType));
    const std::pair<std::string_view, std::string> values[] = {
        {"{objId}", std::to_string(end.objId)},
        {"{frame}", kind ? frameAtLevel(*kind, end.lv) : "map_type" + std::to_string(end.objType)},
        {"{flag}", allianceDesRead::getFlagIcon(end.allianceFlag)},
    };
    for (const auto& [mark, value] : values)
        if (const size_t at = text.find(mark); at != text.npos) text.replace(at, mark.size(), value);
    return text;
}

std::string nameOf(const LookRow& row, const std::string& key, const MapEnd& end) {
    if (key == "-") return {};
    std::string name;
    if (!key.empty()) name = i18n(filled(key, end));
    else if (row.boss.empty()) name = mapObjUtil::getBuildName(int(end.objType), int(end.subMapType), end.objId);
    else {
        const std::string boss = worldMapDefine::getWorldBossName(int(row.boss == "sub" ? end.subMapType : end.bossType));
        name = boss.empty() ? mapObjUtil::getBuildName(int(end.objType), int(end.subMapType)) : i18n(boss);
        if (row.boss == "boss") name = i18n("common_text_134", {{"lv", end.lv}, {"name", name}});
    }
    return row.abbr == "yes" || (row.abbr == "any" && !end.allianceAbb.empty()) ? formatPlayerName(end.allianceAbb, name) : name;
}
}  // namespace

std::optional<TargetLook> targetLookOf(const MapEnd& end, int64_t mapId, bool isDefender) {
    const auto& rows = looks.rows();
    const auto* row = findIf(rows, [&](const LookRow& row) { return fits(row, end, mapId); });
    if (!row) return {};
    const std::string& rowName = isDefender && !row->rowDefence.empty() ? row->rowDefence : row->rowName;
    const bool isFlag = end.objType == gMapObjTypeDef::mapObjTypeAllianceBuild && end.subMapType == gAllianceBuilding::FLAG;
    return TargetLook{.name = nameOf(*row, row->name, end),
                      .picture = filled(row->picture, end),
                      .scale = row->scale,
                      .offset = {row->x, row->y},
                      .flag = isFlag ? end.allianceFlag : 0,
                      .head = filled(row->head, end),
                      .isAlone = row->one,
                      .rowName = nameOf(*row, rowName, end),
                      .rowPicture = filled(row->rowPicture, end)};
}

void showMarchEnd(const MapEnd& end, int64_t mapId, bool isDefender, engine::Text& name, engine::Sprite& face) {
    const auto look = targetLookOf(end, mapId, isDefender);
    if (look && !look->rowPicture.empty()) {
        name.setText(look->rowName);
        face.setFrame(look->rowPicture);
    } else if (!end.name.empty()) {
        name.setText(formatPlayerName(end.allianceAbb, end.name));
        if (end.uid) VeskDGetHeadFromManager(face, end.headid, end.avatar);
        else face.setFrame(look ? look->picture : filled("{frame}", end));
    }
}
