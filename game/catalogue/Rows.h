#pragma once

#include "framework/core/Text.h"

namespace game {

// A row of each table of the catalogue. Its members stand in the order in which a parameter text gives them,
// and go to the columns of their names. Money is in units of 10,000 yen.

struct JobTypeRow {
    int32_t Point;
    pelta::StringView Name;
    int32_t Level[6], ParaPer[4];
};

struct JobLevelRow {
    int32_t Plus[4];
};

struct SyainRow {
    int32_t Point, Syurui;
    pelta::StringView Name, MiniName;
    int32_t FaceG, BodyG, BosyuPoint, Kyuryo, Keiyaku, Speed;
    int32_t Taikyu; // in tens
    int32_t Para[4], SuperMax, JobType, JobMuchP, JobLevel[8];
    pelta::StringView Memo;
};

struct GaichuRow {
    int32_t Ninki;
    pelta::StringView Name;
    int32_t Hiyou, Kitai, Timeido;
    pelta::StringView Memo;
};

struct KaiwaHumanSetRow {
    pelta::StringView Name;
    int32_t FaceG, BodyG;
};

struct BodyFaceRow {
    int32_t Parts[14];
};

struct FukiRow {
    int32_t CX, CY, WX;
};

struct HardRow {
    int32_t Point, Enabled;
    pelta::StringView Name;
    int32_t Maker, Graph, Year, Month, EndYear, EndMonth, Ninki, Sigoto, Syukka, LicenseNedan, Kaihatuhi,
        HiyouKeisu, LiceSaiko, LiceHatubai, LiceShikin;
};

// A part of an own console.
struct PartRow {
    pelta::StringView Name;
    int32_t Hiyou, DevPoint;
};

struct ZyanruRow {
    int32_t Point, Enabled;
    pelta::StringView Name;
    int32_t Hiyou, Ninki, Sigoto, JobPoint, JobLevel, NeedHoukou[3];
};

struct NaiyoRow {
    int32_t Point, Enabled;
    pelta::StringView Name;
    int32_t Hiyou, Ninki, Sigoto, Para[3], NeedHoukou[3];
};

struct AnkenRow {
    int32_t Point;
    pelta::StringView Name;
    int32_t Housyu, GetData, Simekiri, NokoriDay, NextDay, Face, Body, Para[4], Office;
    pelta::StringView Memo;
};

struct SendenRow {
    int32_t Point, Office;
    pelta::StringView Name;
    int32_t Hiyou, BonusUpPer, KikakuTimeiUp, KikakuTimeiMax;
};

struct SdKoukaRow {
    int32_t Senden, Zinko[5][2][2]; // by generation and sex: plus and most
};

struct EduRow {
    int32_t Point, Office;
    pelta::StringView Name;
    int32_t Graph, Hiyou, SuperRnd, Para[5][2]; // plus and most
};

struct ItemRow {
    int32_t Point, DevMode, Heruka, Hiyou, Data;
    pelta::StringView Name, Memo;
};

struct BosyuRow {
    int32_t Enabled;
    pelta::StringView Name;
    int32_t Hiyou, Day;
    pelta::StringView Memo;
};

struct HousinRow {
    pelta::StringView Name;
    int32_t Hiyou;
    pelta::StringView Memo;
};

struct TaisyoCorpRow {
    pelta::StringView Name, Maker;
};

} // namespace game
