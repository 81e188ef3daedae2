#include "state/chat/chatKinds.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"

using engine::Value;

// clang-format off
const std::vector<ChatKind>& chatKinds() {
#define NOTICE(name) ChatKind{#name, gSystemNoticeKingdomMsgTypeDef::name, true}
#define SYSTEM(name) ChatKind{#name, gChatSysMsgType::name, false}
    static const std::vector<ChatKind> kinds{
        NOTICE(world_new_treasure_box), NOTICE(world_new_treasure_bowl), NOTICE(castle_occupy), NOTICE(plunder_necklace),
        NOTICE(get_necklace), NOTICE(castle_occupy_with_7), NOTICE(castle_occupy_with_7_50), NOTICE(atlantis_war_boss_will_end),
        NOTICE(atlantis_war_own_fort_cmd_post), NOTICE(adjust_res), NOTICE(new_officer), NOTICE(world_treasure_box_end),
        NOTICE(world_treasure_bowl_end), NOTICE(big_red_gift), NOTICE(cash_red_gift), NOTICE(conquest_war_invade),
        NOTICE(radiance_war_gate), NOTICE(radiance_war_end_fail), NOTICE(flower_large_gift), NOTICE(marshal_online),
        NOTICE(marshal_offline), NOTICE(open_escort_buff_kingdom), NOTICE(open_escort_buff_alliance), NOTICE(open_group_buy_good),
        NOTICE(monsterfiesta_refresh), NOTICE(war_conquer_atk), NOTICE(war_conquer_def), NOTICE(auction_good_item_begin),
        NOTICE(auction_good_item_will_end), NOTICE(monsterpalce_superaward_normal), NOTICE(monsterpalce_superaward_elite),
        NOTICE(pyramid_occupy_build), NOTICE(pyramid_attack_build), NOTICE(pyramid_occupy_all_build), NOTICE(legendking_attack_build),
        NOTICE(legendking_first_kill), NOTICE(legendking_new_king), NOTICE(legendking_will_end_early), NOTICE(starking_attack_build),
        NOTICE(starking_first_kill), NOTICE(starking_new_king), NOTICE(starking_will_end_early), NOTICE(hegemon_attack_build),
        NOTICE(hegemon_first_kill), NOTICE(hegemon_new_king), NOTICE(hegemon_will_end_early), NOTICE(hegemon_build_will_begin),
        NOTICE(remains_war_occupation), NOTICE(nafu_luky_number), NOTICE(nafu_gold_pool_reach),
        NOTICE(yul_migrate_spec_invited_player_move_in), NOTICE(parliament_king_publish_policy), NOTICE(parliament_king_publish_decree),
        NOTICE(parliament_trick_fail), NOTICE(parliament_king_recall_official), NOTICE(parliament_king_monitor),
        NOTICE(parliament_king_allocate), NOTICE(parliament_tax_from_kingdom), NOTICE(parliament_tax_to_kingdom),
        NOTICE(nebula_war_finish_occupy_build), NOTICE(nebula_war_occupy_palace), NOTICE(remains_war_score),

        SYSTEM(alliance_beast_call), SYSTEM(alliance_beast_rally), SYSTEM(alliance_beast_trial), SYSTEM(alliance_counter_sys),
        SYSTEM(alliance_feast_share), SYSTEM(alliance_official_appoint), SYSTEM(alliance_own_counter_sys), SYSTEM(alliance_player_gift),
        SYSTEM(alliance_treasure), SYSTEM(ancient_treasure_build_rally), SYSTEM(ancient_treasure_building), SYSTEM(ann_campfire_position),
        SYSTEM(arms_share), SYSTEM(boss_rally), SYSTEM(build_rally), SYSTEM(collect_torch_require), SYSTEM(groupbuy_good),
        SYSTEM(hegemon_enter_battle), SYSTEM(hegemon_war_begin), SYSTEM(hero_prison_execute), SYSTEM(hero_prison_share),
        SYSTEM(hero_share), SYSTEM(legendking_enter_battle), SYSTEM(legendking_war_begin), SYSTEM(monsterfiesta_refresh),
        SYSTEM(pet_reach_max_level), SYSTEM(pet_share), SYSTEM(pet_upgrade_rank), SYSTEM(player_rally), SYSTEM(pos_share),
        SYSTEM(pyramid_post_season_time), SYSTEM(pyramid_register_success), SYSTEM(remains_war_share_season_info),
        SYSTEM(remains_war_share_settle_info), SYSTEM(remains_war_team_invite), SYSTEM(res_complete), SYSTEM(res_placement),
        SYSTEM(share_mail), SYSTEM(share_voice_room), SYSTEM(solomonKey_reward), SYSTEM(starking_enter_battle),
        SYSTEM(starking_war_begin), SYSTEM(worldcup_puzzle), SYSTEM(wrath_beast_rally)};
#undef NOTICE
#undef SYSTEM
    return kinds;
}

/// The shares that a content type of their own tells apart.
static int contentTypeOf(std::string_view share) {
    using namespace gChatTypeDef;
    static const std::pair<std::string_view, int64_t> types[] = {
        {"fightReport", chat_content_fightReport},     {"equip_create", chat_content_equip_create},
        {"equip_share", chat_content_equip_share},     {"pyramid_share", chat_content_pyramid_share},
        {"eliminateGame_share", chat_content_eliminateGame_share}, {"party_share", chat_content_party_share},
        {"devil_valley_team", chat_content_devil_valley_team},     {"devil_valley_battle", chat_content_devil_valley_battle},
        {"king_of_glory", chat_king_of_glory},         {"pos_share", chat_content_postion}};
    const auto found = std::ranges::find(types, share, &std::pair<std::string_view, int64_t>::first);
    return found == std::end(types) ? chat_content_text : int(std::max<int64_t>(found->second, 0));
}
// clang-format on

const ChatKind* findChatKind(int64_t id) {
    const auto found = std::ranges::find(chatKinds(), id, &ChatKind::id);
    return found == chatKinds().end() ? nullptr : &*found;
}

std::string textOf(const ChatKind& kind) {
    const std::string key = (kind.isNotice ? "chat_notice_" : "chat_sys_") + std::string(kind.name);
    return hasText(key) ? key : std::string();
}

Value noticeOf(int64_t id, const Value& values) {
    using namespace gSystemNoticeKingdomMsgTypeDef;
    static constexpr int byKey[] = {world_new_treasure_box,
                                    world_new_treasure_bowl,
                                    castle_occupy,
                                    plunder_necklace,
                                    get_necklace,
                                    castle_occupy_with_7,
                                    castle_occupy_with_7_50,
                                    atlantis_war_boss_will_end,
                                    atlantis_war_own_fort_cmd_post};
    const ChatKind* kind = findChatKind(id);
    if (!kind) return {};
    const bool isByKey = std::ranges::find(byKey, id) != std::end(byKey);
    Value content = {{"textType", isByKey ? gChatTextType::text_id : gChatTextType::text_custom},
                     {kind->isNotice ? "kingdomMsgType" : "chatSysMsgType", id},
                     {"values", values}};
    if (const std::string text = textOf(*kind); !text.empty()) content.set("text", text);
    return content;
}

static const Value& examples() {
    static const Value all = [] {
        const std::string file = engine::readFile("realm/chatExamples.json").value_or("");
        const auto read = Value::parse(file);
        if (!read) engine::log(engine::LogLevel::Error, "chat", "realm/chatExamples.json:" + Value::faultOf(file));
        return read.value_or(Value{});
    }();
    return all;
}

std::optional<ChatExample> chatExample(std::string_view name) {
    const Value& example = examples()[name];
    const int type = contentTypeOf(name);
    if (example.isNothing() || !type) return {};
    const auto kind = std::ranges::find(chatKinds(), name, &ChatKind::name);
    Value content = kind == chatKinds().end() ? Value{} : noticeOf(kind->id, example["values"]);
    for (const auto& [field, value] : example.fields()) content.set(field, value);
    return ChatExample{type, content};
}

std::vector<std::string> chatExampleNames() {
    std::vector<std::string> names;
    for (const auto& [name, example] : examples().fields())
        if (contentTypeOf(name)) names.push_back(name);
    return names;
}
