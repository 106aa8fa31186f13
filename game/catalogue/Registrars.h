#pragma once

#include "game/catalogue/Rows.h"
#include "game/state/AwardState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/GenreState.h"
#include "game/state/GrowthState.h"
#include "game/state/HiringState.h"
#include "game/state/PeopleState.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"

namespace game {

// Rival titles of the awards, to which the company's own are added each year.
struct AwardTitles : AwardState {
    static void AddTaisyoCorp(pelta::StringView name, pelta::StringView maker);
};

// Write a row of the catalogue into the columns of its table. Texts are kept as they are given.
struct Registrars : AwardTitles,
                    ConsoleState,
                    ContractState,
                    GenreState,
                    GrowthState,
                    HiringState,
                    PeopleState,
                    ShopState,
                    StaffState,
                    TalkState {
    // The answer is the row. Staff and consoles take the first free one, -1 when there is none.
    static int32_t AddSyain(const SyainRow& row);
    static int32_t AddHard(const HardRow& row);

    static int32_t AddJobType(const JobTypeRow& row);
    static void AddJobLevel(const JobLevelRow& row);
    static void AddGaichu(const GaichuRow& row);
    static int32_t AddBosyu(const BosyuRow& row);
    static void AddKaiwaHumanSet(const KaiwaHumanSetRow& row);
    static void AddBodyFace(const BodyFaceRow& row);
    static void AddFuki(const FukiRow& row);
    static void AddMaker(pelta::StringView name);
    static void AddCPU(const PartRow& row);
    static void AddMedia(const PartRow& row);
    static void AddKeitai(const PartRow& row);
    static int32_t AddZyanru(const ZyanruRow& row);
    static int32_t AddNaiyo(const NaiyoRow& row);
    static void AddAnken(const AnkenRow& row);
    static int32_t AddSenden(const SendenRow& row);
    static void AddSdKouka(const SdKoukaRow& row);
    static int32_t AddEdu(const EduRow& row);
    static int32_t AddItem(const ItemRow& row);
    static int32_t AddHousin(const HousinRow& row);
};

} // namespace game
