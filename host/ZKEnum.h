/*
 * Names the numbers and strings of the game scene, in groups that each have a numbering of their
 * own. A number means something only within its group: 1 is ZK_STAGE_TYPE_FIGHT as well as
 * STATE_IDLE. The kinds and states are plain int constants, so the compiler does not notice when a
 * value of one group is passed for one of another. They are alternatives to compare with, whereas
 * the collision categories are bits to combine.
 */
#pragma once

#include <string_view>

// The complete vocabulary of the host's game scene. The client uses only a part of it.

// Stage types.
inline constexpr int ZK_STAGE_TYPE_FIGHT = 1;
inline constexpr int ZK_STAGE_TYPE_MAINLAND = 2;
inline constexpr int ZK_STAGE_TYPE_PVP = 3;
// The values do not follow the order of the lines, but 1 to 11 are all taken, so a new type needs
// 12 or more.
inline constexpr int ZK_STAGE_TYPE_PVP_GCLD = 7;
inline constexpr int ZK_STAGE_TYPE_ATTACK_CASTLE = 4;
inline constexpr int ZK_STAGE_TYPE_DEFENCE_CASTLE = 5;
inline constexpr int ZK_STAGE_TYPE_ENDLESS = 6;
inline constexpr int ZK_STAGE_TYPE_GUILD_BOSS = 8;
// ZKGameScene::setStageType compares with this value alone: it switches the requests for further
// opponents on, and any other type switches them off.
inline constexpr int ZK_STAGE_TYPE_CHAOS = 9;
inline constexpr int ZK_STAGE_TYPE_GUILD_ATTACK_CASTLE = 10;
inline constexpr int ZK_STAGE_TYPE_GUILD = 11;

// Quest marks over the heads of persons in the city.
inline constexpr int ZK_NPC_STATE_NONE = 1;
inline constexpr int ZK_NPC_STATE_MISSION = 2;
inline constexpr int ZK_NPC_STATE_MISSION_OK = 3;

// Velocity replacement.
inline constexpr int VELOCITY_REPLACE_NO = 1;
inline constexpr int VELOCITY_REPLACE_X = 2;
inline constexpr int VELOCITY_REPLACE_Y = 3;
// A value of its own, not a combination of flags: 2 | 3 gives 3, which is VELOCITY_REPLACE_Y.
inline constexpr int VELOCITY_REPLACE_XY = 4;

// Position replacement.
inline constexpr int POS_REPLACE_NO = 1;
inline constexpr int POS_REPLACE_X = 2;
inline constexpr int POS_REPLACE_Y = 3;

// Drawing order.
inline constexpr int ZK_ZORDER_NPC = 100;
// The layers have consecutive numbers, so a new one in between moves all that follow.
inline constexpr int ZK_ZORDER_EFFECT_DOWN = 101;
inline constexpr int ZK_ZORDER_CREATURE = 102;
inline constexpr int ZK_ZORDER_ROLE = 103;
inline constexpr int ZK_ZORDER_TARGET = 104;
inline constexpr int ZK_ZORDER_GHOST = 105;
inline constexpr int ZK_ZORDER_PARTNER = 106;
inline constexpr int ZK_ZORDER_EFFECT = 107;

// Velocity kinds.
inline constexpr int VELOCITY_TYPE_START = 1;
inline constexpr int VELOCITY_TYPE_LASTING = 2;
inline constexpr int VELOCITY_TYPE_MAX = 3;
inline constexpr int VELOCITY_TYPE_MIN = 4;

// Five elements.
inline constexpr int ZK_FIVE_ELEMENT_GOLD = 1;
inline constexpr int ZK_FIVE_ELEMENT_WOOD = 2;
inline constexpr int ZK_FIVE_ELEMENT_WATER = 3;
inline constexpr int ZK_FIVE_ELEMENT_FIRE = 4;
inline constexpr int ZK_FIVE_ELEMENT_EARTH = 5;

// Creature kinds.
inline constexpr int ZK_CREATURE_TYPE_TARGET = 1;
inline constexpr int ZK_CREATURE_TYPE_BOSS = 2;
inline constexpr int ZK_CREATURE_TYPE_PARTNER = 3;
inline constexpr int ZK_CREATURE_TYPE_MONSTER = 4;

// Collision categories, and masks of the categories with which a body collides.
inline constexpr int ZK_CATEGORYBIT_BB = 2;
// Each category is a single bit, so that a mask can hold several. The next free bit above them is
// 64, which the masks of 65535 already include.
inline constexpr int ZK_CATEGORYBIT_CREATURE = 4;
inline constexpr int ZK_CATEGORYBIT_EFFECT = 8;
inline constexpr int ZK_CATEGORYBIT_EDGE = 16;
inline constexpr int ZK_CATEGORYBIT_EFFECT_CROSS = 32;
// All sixteen bits, so every category passes this mask. Unless a collision group decides
// otherwise, Box2D lets two bodies collide only if the mask of each contains the category of the
// other, so the other body still has a say.
inline constexpr int ZK_MASKBIT_BB = 65535;
// 22 is 16 + 4 + 2: edges, other creatures and the category BB, but no effects, since 22 & 8 is 0.
inline constexpr int ZK_MASKBIT_CREATURE = 22;
// 18 is 16 + 2: edges and the category BB. Effects pass through creatures, since 18 & 4 is 0, and
// through each other, since 18 & 8 is 0.
inline constexpr int ZK_MASKBIT_EFFECT = 18;
inline constexpr int ZK_MASKBIT_EDGE = 65535;
// No bit at all: such an effect passes through edges too, although the mask of an edge would
// accept it.
inline constexpr int ZK_MASKBIT_EFFECT_CROSS = 0;

// Body kinds.
inline constexpr int ZK_BBTYPE_DOWNABLE = 1;
inline constexpr int ZK_BBTYPE_NOT_DOWNABLE = 2;

// Stage item kinds.
inline constexpr int ZK_ITEM_TYPE_GENERIC = 0;
inline constexpr int ZK_ITEM_TYPE_PARTICLE = 1;
inline constexpr int ZK_ITEM_TYPE_GATE_OUT = 2;
inline constexpr int ZK_ITEM_TYPE_GATE_IN = 3;
inline constexpr int ZK_ITEM_TYPE_HUN = 4;
inline constexpr int ZK_ITEM_TYPE_GATE_MAINLAND = 5;

// AI commands.
inline constexpr int AI_COMMAND_NEAR = 1;
inline constexpr int AI_COMMAND_TOSTATE = 2;
inline constexpr int AI_COMMAND_45JUMP = 3;
inline constexpr int AI_COMMAND_PATROL = 4;

// Target kinds.
inline constexpr int TARGET_TYPE_ENEMY = 1;
inline constexpr int TARGET_TYPE_ALLY = 2;
inline constexpr int TARGET_TYPE_ME = 3;

// Skeleton data kinds.
inline constexpr int SKELETONDATATYPE_STAGE = 1;
inline constexpr int SKELETONDATATYPE_EFFECT = 2;
inline constexpr int SKELETONDATATYPE_CREATURE = 3;

// Shake kinds.
inline constexpr int SHAKETYPE_TB = 1;

// Attack kinds.
inline constexpr int ATTACKTYPE_PHYSICS = 1;
inline constexpr int ATTACKTYPE_MAGIC = 2;
inline constexpr int ATTACKTYPE_HEAL = 3;

// Command kinds.
inline constexpr int COMMANDTYPE_POINT = 1;
inline constexpr int COMMANDTYPE_SLIDER = 2;
inline constexpr int COMMANDTYPE_SKILL = 3;

// Slide directions.
inline constexpr int SLIDERDIRECTION_L_TO_R = 1;
inline constexpr int SLIDERDIRECTION_R_TO_L = 2;
inline constexpr int SLIDERDIRECTION_U_TO_D = 3;
inline constexpr int SLIDERDIRECTION_D_TO_U = 4;
// The opposite of a diagonal is 13 minus its value: 5 and 8, 6 and 7. The straight directions pair
// up as neighbours instead, 1 with 2 and 3 with 4.
inline constexpr int SLIDERDIRECTION_DL_TO_UR = 5;
inline constexpr int SLIDERDIRECTION_DR_TO_UL = 6;
inline constexpr int SLIDERDIRECTION_UL_TO_DR = 7;
inline constexpr int SLIDERDIRECTION_UR_TO_DL = 8;

// Effect modes.
inline constexpr int EFFECT_MODE_NONE = 0;
inline constexpr int EFFECT_MODE_FULLSCREEN = 1;
inline constexpr int EFFECT_MODE_MULTIPLE = 2;
inline constexpr int EFFECT_MODE_TARGET = 3;

// Effect transform conditions.
inline constexpr int EFFECT_TRANSFORMCONDITION_TIMEUP = 2;
inline constexpr int EFFECT_TRANSFORMCONDITION_ONGROUND = 4;
inline constexpr int EFFECT_TRANSFORMCONDITION_ACTIONEND = 6;
// 2, 4 and 6 mean the same here as in the TRANSFORMCONDITION list, but 11 does not: there it is
// TRANSFORMCONDITION_ACTIONEND_ONGROUND. A condition must therefore be compared with the list to
// which it belongs.
inline constexpr int EFFECT_TRANSFORMCONDITION_HITTED = 11;

// Transform conditions.
inline constexpr int TRANSFORMCONDITION_VELOCITY_Y0 = 1;
inline constexpr int TRANSFORMCONDITION_TIMEUP = 2;
inline constexpr int TRANSFORMCONDITION_CONTROLPOINT_X = 3;
inline constexpr int TRANSFORMCONDITION_ONGROUND = 4;
inline constexpr int TRANSFORMCONDITION_NOTONGROUND = 5;
inline constexpr int TRANSFORMCONDITION_ACTIONEND = 6;
inline constexpr int TRANSFORMCONDITION_ACTIONENDATTACKABLE = 7;
inline constexpr int TRANSFORMCONDITION_BEATTACKED = 8;
inline constexpr int TRANSFORMCONDITION_BEATTACKED_ENHANCE = 9;
inline constexpr int TRANSFORMCONDITION_ONEVENT_ONGROUND = 10;
inline constexpr int TRANSFORMCONDITION_ACTIONEND_ONGROUND = 11;
inline constexpr int TRANSFORMCONDITION_ACTIONEND_NOTONGROUND = 12;

// Effect states.
inline constexpr int EFFECT_STATE_INIT = 1;
inline constexpr int EFFECT_STATE_HITTED = 2;
inline constexpr int EFFECT_STATE_ONGROUND = 3;
inline constexpr int EFFECT_STATE_DESTROY = 10;

// Creature states.
inline constexpr int STATE_NONE = 0;
inline constexpr int STATE_IDLE = 1;
inline constexpr int STATE_WALK = 2;
inline constexpr int STATE_JUMPUP = 3;
inline constexpr int STATE_JUMPDOWN = 4;
// The numbers 5 and 17 belong to no state, so a table indexed by state has gaps there.
inline constexpr int STATE_DOWN = 6;
// The four attacks are consecutive, 7 to 10, and so are the four skills, 19 to 22. Thus the number
// of an attack is its state minus 6, and that of a skill its state minus 18.
inline constexpr int STATE_ATTACK1 = 7;
inline constexpr int STATE_ATTACK2 = 8;
inline constexpr int STATE_ATTACK3 = 9;
inline constexpr int STATE_ATTACK4 = 10;
inline constexpr int STATE_RUSHUP = 11;
inline constexpr int STATE_RUSHDOWN = 12;
inline constexpr int STATE_RUSH = 13;
inline constexpr int STATE_HITED = 14;
inline constexpr int STATE_HITTEDDOWN = 15;
inline constexpr int STATE_TOHITTEDDOWN = 16;
inline constexpr int STATE_DIZZINESS = 18;
inline constexpr int STATE_SKILL1 = 19;
inline constexpr int STATE_SKILL2 = 20;
inline constexpr int STATE_SKILL3 = 21;
inline constexpr int STATE_SKILL4 = 22;
inline constexpr int STATE_SLIDERDOWN = 23;
inline constexpr int STATE_TOHITTEDDOWNSTAY = 24;

// Debug switches.
inline constexpr bool BOX2D_DEBUG = false;
// The switches are fixed at compile time, so a change takes effect only after a new build.
inline constexpr bool ATTACK_HITTED_DEBUG = false;

// Block and shake.
inline constexpr double ZK_BLOCK_TIME = 0.2;
inline constexpr double ZK_SHAKE_LEFTTIME = 0.5;
inline constexpr int ZK_SHAKE_AMOUNT = 10;

// Body names.
inline constexpr std::string_view ZK_BB_ATTACK = "bb_attack";
inline constexpr std::string_view ZK_BB_PHYSICS = "bb_physics";
inline constexpr std::string_view ZK_BB_HITTED = "bb_hitted";
inline constexpr std::string_view ZK_BB_AUTOATTACK = "bb_autoattack";

// Names of effects.
inline constexpr std::string_view ZK_EVENT_EFFECT_SHUIMO = "shuimo";
inline constexpr std::string_view ZK_EVENT_EFFECT_USER_HITTED = "effect_hit_role_1";
inline constexpr std::string_view ZK_EVENT_EFFECT_MONSTER_HITTED = "effect_hit_monster_1";
inline constexpr std::string_view ZK_EVENT_EFFECT_BLOCK = "effect_block";
inline constexpr std::string_view ZK_EVENT_EFFECT_DIZZINESS = "yun";
inline constexpr std::string_view ZK_EFFECT_STATE_MISSION = "effect_mission";
inline constexpr std::string_view ZK_EFFECT_STATE_MISSION_OK = "effect_mission_ok";

// Animation event names.
inline constexpr std::string_view ZK_EVENT_SHAKE = "shake";
inline constexpr std::string_view ZK_EVENT_ACTION = "action";
inline constexpr std::string_view ZK_EVENT_CLEAR_VELOCITY = "clear_velocity";
inline constexpr std::string_view ZK_EVENT_ONGROUND_CHECK = "onground_check";
inline constexpr std::string_view ZK_EVENT_LOOP = "loop";
inline constexpr std::string_view ZK_EVENT_EFFECT = "effect";
inline constexpr std::string_view ZK_EVENT_BLOCK = "block";
inline constexpr std::string_view ZK_EVENT_SOUND = "sound";
inline constexpr std::string_view ZK_EVENT_ATTACK_START = "attack_start";
inline constexpr std::string_view ZK_EVENT_ATTACK_END = "attack_end";

// Input, cooling and timing.
inline constexpr int ZK_SLIDER_MIN_DISTANCE = 80;
inline constexpr int ZK_SLIDER_MIN_SPEED = 50;
inline constexpr int ZK_TOUCH_MAX_DISTANCE = 10;
// This is an int, like several constants around it: 1 / ZK_DEFAULT_TIME_SCALE is 0, so a division
// needs a double on one side.
inline constexpr int ZK_DEFAULT_TIME_SCALE = 2;
inline constexpr int ZK_COMMAND_COOLING = 1;
inline constexpr int ZK_COMBO_COOLING = 3;
inline constexpr double ZK_BE_ATTACK_COOLING = 0.5;
inline constexpr int ZK_DIZZINESS_TIME = 5;
inline constexpr int ZK_FIVE_ELEMENT_BUFF_TIME = 5;
inline constexpr int ZK_EFFECT_TARGET_VELOCITY = 300;

// The first ids.
inline constexpr int zk_effectIdIndex = 1;
// These are starting values only: a constant cannot be counted up, so a counter must be a variable
// that begins with a copy.
inline constexpr int zk_attackIdIndex = 1;
inline constexpr int zk_creatureIdIndex = 1;

// Difficulty.
inline constexpr int ZK_HARDTYPE_DEFAULT = 0;
inline constexpr int ZK_HARDTYPE_NORMAL = 1;
inline constexpr int ZK_HARDTYPE_HARD = 2;

// The time after which a touch counts as a long press, in milliseconds.
inline constexpr int TIME_LONG_PRESS = 500;

// Ids of the JSON messages between the client and the scene. The client sends the first three and requests the last
// one.
inline constexpr int ZK_PROTOCOL_ADDOTHERROLES = 1;
inline constexpr int ZK_PROTOCOL_DROPITEMS = 2;
inline constexpr int ZK_PROTOCOL_ADDGUILDOTHERROLES = 3;
// Requests are numbered apart from the messages that are sent: 1 is also
// ZK_PROTOCOL_ADDOTHERROLES, and the sent message about dropped items has the number 2.
inline constexpr int ZK_GET_PROTOCOL_DROPITEMS = 1;
