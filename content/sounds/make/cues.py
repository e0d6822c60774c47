"""cues.json: which file sounds for which cue of which sheet. One file serves many cues."""
import json

from effects import LETTERS
from synth import SOUNDS
from voices import lines

COMMON = dict(DECISION="decision", CANCEL="cancel", SE_CANCEL="cancel", SE_DECISION="decision")

SIM = """GET_ITEM item, GAGE_UP gauge, GEAR_LEVELUP level_up, GEAR_AWAKENING evolve, BRINGUP buff, LUCKUP right, LEVEL_MAX praise, LUCK_MAX praise,
GACHA_RESULT01 capsule_opens, GACHA_RESULT02 capsule_opens, GACHA_RESULT03 capsule_rare, PLAYER_LEVELUP level_up, OPEN_DROPITEM box_opens, SE_AREA_RELEASE01 area_opens,
SE_AREA_RELEASE02 area_opens, SE_BRINGUP buff, SE_CONTINENT_CLEAR win, SE_CONTINENT_RELEASE area_opens, SE_EVOLVE evolve, SE_EXCEED evolve, SE_GACHA_DROP card_drop,
SE_GACHA_EXECUTE01 capsule, SE_GACHA_EXECUTE02 capsule, SE_GACHA_EXECUTE03 capsule, SE_GACHA_OPEN capsule_opens, SE_GACHA_RESULT01 capsule_opens,
SE_GACHA_RESULT02 capsule_opens, SE_GACHA_RESULT03 capsule_rare, SE_GAGE_UP_LP gauge_step, SE_GET_ITEM item, SE_HARVEST item, SE_LEVELUP_BRINGUP level_up,
SE_LEVELUP_RESULT level_up, SE_LEVEL_MAX praise, SE_LUCKUP right, SE_LUCK_MANPUKU praise, SE_LUCK_MAX praise, SE_OPEN_DROPITEM box_opens, SE_PLAYER_LEVELUP level_up,
SE_STAGE_OPEN area_opens, SE_STAMP stamp, SE_TALKING talk, SE_GACHA_EMPHASIZE01 praise, SE_GACHA_EMPHASIZE02 capsule_rare, SE_GACHA_GRADEUP01 buff, SE_GACHA_GRADEUP02 level_up,
SE_GACHA_WORDLING_MULTIPLE card_deal, SE_GACHA_WORDLING_SINGLE card_drop, SE_GACHA_NEWWORD right, SE_GACHA_SHOOTINGSTAR attack_light, SE_GACHA_TREE_SHAKED storm,
SE_GACHA_SYUKUFUKU heal, SE_MASHGAME_HIT_01 attack_weak, SE_MASHGAME_HIT_02 attack, SE_MASHGAME_COUNTDOWN countdown, SE_MASHGAME_END win, SE_MASHGAME_SPECIALMODE skill"""

# The names of the battle's cues by id; where a sound isn't named, the word in the cue's own name finds it below.
BATTLE = """0 SE_RUNNING running, 11 SE_ATTACK attack, 12 SE_ATTACK_GOOD attack_strong, 13 SE_ATTACK_BAD attack_weak, 14 SE_SKILL_CUTIN01 skill, 15 SE_SKILL_CUTIN02 skill,
16 SE_HP_RECOVER01 heal, 17 SE_BOSS_APPEARANCE boss_appears, 18 SE_BATTLE_FAILURE lose, 19 SE_SKILL01 skill, 20 SE_SKILL02 skill, 21 SE_DEBUFF debuff, 22 SE_TURN_ONESELF turn,
23 SE_BATTLE_VICTORY win, 27 SE_ATTACK_KILLER attack_strong, 30 SE_CARD_RELEASE card_back, 31 SE_CARD_SET card_drop, 32 SE_CARD_TAP card_pick,
43 SE_ENEMY_APPEARANCE enemy_appears, 44 SE_ENEMY_DEFEATED01 enemy_falls, 45 SE_ENEMY_DEFEATED02 enemy_falls, 46 SE_ENEMY_RESUSCITATION enemy_appears,
47 SE_ENEMY_TALKING talk, 48 SE_GIMIC_BOMB_FAIL bomb, 49 SE_GIMIC_BOMB_SUCCESS bomb_defused, 50 SE_GIMIC_SET gimmick_set, 51 SE_GIMICK_BREAK gimmick_break,
52 SE_GIMICK_CHANGE gimmick_change, 53 SE_GIMICK_SPIKE gimmick_spike, 54 SE_ITEM_COLLECT01 item, 55 SE_ITEM_DROP card_drop, 56 SE_RUNNING_LP running, 59 SE_SKILL_FIXED01 buff,
60 SE_SKILL_FIXED02 buff, 61 SE_SKILL_HP_RECOVER01 heal, 62 SE_SKILL_HP_RECOVER02 heal, 63 SE_SKILL_HP_RECOVER03 heal, 64 SE_SKILL_HP_RECOVER04 heal,
65 SE_STATUS_ABSORPTION heal, 66 SE_STATUS_BARRIER_GENERATE barrier, 67 SE_STATUS_BARRIER_REPEL barrier_repel, 68 SE_STATUS_BUFF buff, 69 SE_STATUS_DEBUFF debuff,
70 SE_STATUS_INSTANT_DEATH attack_dark, 71 SE_STATUS_KONJOU praise, 73 SE_TURN_OTHERS turn_others, 76 SE_GROUND_00 enemy_step, 77 SE_GROUND_01 enemy_step,
78 SE_GROUND_02 enemy_step, 79 SE_GROUND_03 enemy_step, 80 SE_GROUND_04 enemy_step, 81 SE_GROUND_05 enemy_step, 82 SE_GROUND_06 enemy_step, 83 SE_COMBO_FANTASTIC praise,
84 SE_COMBO_GOOD praise, 85 SE_COMBO_WONDERFUL praise, 197 SE_GIMICK_CONFUSION bad_state, 261 SE_CANCELLATION_EFFECT gimmick_break, 272 SE_KIVO_BATTLE_START turn,
273 SE_KIVO_BATTLE_WIN win, 274 SE_KIVO_BATTLE_LOSE lose, 296 SE_BATTLE_RESULT praise, 317 SE_WEEKPOINT attack_strong, 318 SE_HEAL_CONDITION heal,
319 SE_CHANGE_ATTRIBUTE gimmick_change, 330 SE_OSEN bad_state, 351 SE_SKIL_SGL_HIT_SLASH_FIRE_E attack_fire, 352 SE_SKIL_SGL_ACT_RAPIDSHOT_FIRE_E shot,
353 SE_SKIL_SGL_HIT_CHAINBLOW_FIRE_E attack_fire, 354 SE_SKIL_MLT_HIT_BLAST_FIRE_E blast, 355 SE_MOSAIC mosaic, 378 SE_2010960_START turn, 379 SE_2020968_START turn,
380 SE_2010960_WIN win, 381 SE_2020968_WIN win, 382 SE_2010960_LOSE lose, 383 SE_2020968_LOSE lose, 384 SE_CORE_GIMMICK_PUT gimmick_set, 385 SE_CORE_GIMMICK_MAX praise,
386 SE_CORE_GIMMICK_LOST gimmick_break, 402 SE_COPY_ACTION gimmick_change, 404 SE_CLAPHANDS card_deal, 405 SE_TUNEUP buff, 406 SE_QUIZ_ANSWER_DISCLOSURE open_window,
407 SE_QUIZ_CORRECT_ANSWER right, 408 SE_QUIZ_WRONG_ANSWER wrong, 409 SE_DEBILITATION bad_state, 410 SE_GIMMICK_FREEZE_BLOCK freeze, 411 SE_EQUIP_AVAILABLE01 buff,
412 SE_EQUIP_AVAILABLE02 praise, 413 SE_EQUIP_CHARGE gauge, 414 SE_EQUIP_CUTIN skill, 415 SE_FIELD_IN area_opens, 416 SE_FIELD_OUT close_window, 417 SE_MUTATION evolve,
418 SE_GIMMICK_LANDMINE bomb, 419 SE_TOKEN card_deal"""

STYLES = dict(BLAST="blast", STORM="storm", BLOW="attack_strong", CLAW="claws", SHOT="shot", SLASH="slash",
              SPEAR="slash")

MUSIC = {
    "music_title": ("bgm_title",),
    "music_home": ("bgm_gij2020_remix1",),  # what home plays while a competition runs, and one always does
    "music_map": ("bgm_map", "bgm_adventure_01"),
    "music_story": ("bgm_story01", "bgm_story_01", "bgm_mizumi"),
    "music_battle_1": ("bgm_battle_halfway000", "bgm_battle_halfway001", "bgm_battle_halfway003",
                       "bgm_battle_halfway100"),
    "music_battle_2": ("bgm_battle_halfway002", "bgm_battle_halfway004", "bgm_battle_halfway005"),
    "music_boss": ("bgm_battle_boss001", "bgm_battle_boss002", "bgm_battle_boss003", "bgm_battle_veryhard_boss009"),
    "music_festival": ("bgm_gacha", "bgm_gij2020_remix2", "bgm_battle_collabo_halfway042",
                       "bgm_battle_collabo_halfway063"),
    "music_live": ("bgm_live_001",),
    "music_result": ("bgm_battle_result",),
}


# What the stamps sound like, in the order of their numbers.
STAMPS = """talk right praise wrong turn buff debuff item level_up capsule_rare letter_nn countdown card_pick turn_others
capsule box_opens"""


def cue(id_, name, file):
    assert (SOUNDS / (file + ".ogg")).exists(), file
    return {"id": id_, "name": name, "file": file}


def battle():
    cues = [cue(i, f"SE_COMBO{i:02}", f"word_{i:02}") for i in range(1, 11)]
    for entry in BATTLE.replace("\n", " ").split(", "):
        id_, name, file = entry.split()
        cues.append(cue(int(id_), name, file))
    for style, first in (("ALL_BLAST", 86), ("ALL_STORM", 90), ("SINGLE_BLOW", 110), ("SINGLE_CLAW", 114),
                         ("SINGLE_SHOT", 118), ("SINGLE_SLASH", 122), ("SINGLE_SPEAR", 126)):
        cues += [cue(first + i, f"SE_SKIL_{style}{i + 1:02}", STYLES[style.split("_")[1]]) for i in range(4)]
    for style, first in (("CONTINUOUS_SINGLE_BLOW", 130), ("CONTINUOUS_SINGLE_SLASH", 138), ("RONDOM_SINGLE_CLAW", 146),
                         ("RONDOM_SINGLE_SHOT", 154)):
        cues += [cue(first + i, f"SE_SKIL_{style}{i // 2 + 1:02}_{i % 2 + 1}", STYLES[style.split("_")[2]])
                 for i in range(8)]
    return sorted(cues, key=lambda c: c["id"])


def write():
    sheets = {
        "common": [cue(i, name, file) for i, (name, file) in enumerate(COMMON.items())],
        "sim": [cue(i, *entry.split()) for i, entry in enumerate(SIM.replace("\n", " ").split(", "))],
        "battle": battle(),
        # the sounds of the elements' own great skills
        "battle_skill_unique": [cue(i, f"SE_SKIL_UNIQUE{i:03}", f"attack_{element}")
                                for i, element in enumerate(("fire", "water", "wood", "light", "dark", "mei", "heaven"),
                                                            1)],
        "voice_combo": [cue(i, f"SE_COMBO_VOICE{i + 1:02}", f"word_{i + 1:02}") for i in range(21)],
        "voice_set": [cue(id_, f"SE_VOICE_SET_{id_ % 100:02}" + (f"_{id_ // 100}" if id_ > 100 else ""), file) for id_,
                      file in sorted(LETTERS.items())],
    }
    # the hundred-taps game, and the fortune tellers
    taps = ("letter_va", "letter_ta", "letter_to", "letter_te", "letter_ta", "letter_to", "letter_ti", "letter_te")
    sheets["se_minigame_hundred"] = [cue(i, f"se_hundred_hit_{i + 2:02}", file) for i,
                                     file in enumerate(taps)] + [cue(8, "se_hundred_end", "win")]
    # in the hall of light the singing birds tell how many words there were
    scale = ("do", "re", "mi", "hu", "so", "ra", "si")
    sheets["voice_combo_birds"] = [cue(i, f"voice_combo_birds_{i + 1:02}", f"letter_{scale[i % 7]}") for i in range(21)]
    sheets["se_pelican"] = [cue(0, "se_mizumi", "attack_water")]
    sheets["se_morrow"] = [cue(0, "se_morrow", "capsule_rare")]
    for i, file in enumerate(STAMPS.split(), 1):
        sheets[f"se_stamp_{i:03}"] = [cue(0, f"se_stamp_{i:03}", file)]
    # the mascot's lines in the tutorial, by its face
    moods = {"n": "voice/2011317_0", "a": "voice/2011317_1", "s": "voice/2011317_2", "j": "voice/2900001_1"}
    sheets["system"] = [cue(i, f"Ivrakun_st_{i:04}", moods[mood])
                        for i, mood in enumerate("ssjjnnaajsj" "jjaaj" "jjssnnj", 1)]
    # the owl who asks the riddles
    riddles = {"start": "2010036_0", "correct": "2020036_2", "incorrect": "2010036_1", "clear": "2020036_2",
               "boss": "2020036_1"}
    sheets["cv_quiz_owl"] = [cue(i, f"cv_quiz_owl_{name}", f"voice/{file}") for i, (name, file) in
                             enumerate(riddles.items())]
    for sheet, id_, file, _, _ in lines():
        sheets.setdefault(sheet, []).append(cue(id_, f"{sheet}_{id_}", file))
    for file, names in MUSIC.items():
        for name in names:
            sheets[name] = [{**cue(0, name, file), "loop": not name.startswith("bgm_live")}]
    text = ",\n".join(f'  "{name}": [\n' + ",\n".join("    " + json.dumps(c) for c in cues) + "\n  ]" for name,
                      cues in sheets.items())
    (SOUNDS / "cues.json").write_text("{\n" + text + "\n}\n")
    return sheets
