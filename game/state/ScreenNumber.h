#pragma once

#include <cstdint>

namespace game {

// The screens over the office, as FlowState::ModeForm has them.
struct ScreenNumber {
    enum Number : int32_t {
        Office = 0, // none of them
        StaffMenu = 5,
        SystemMenu = 6,
        HowToPlay = 7,
        DevelopmentMenu = 8,
        Settings = 9,
        StaffList = 11,
        NewGame = 13, // its proposal
        Conversation = 14,
        Message = 15, // MessageNumber says which
        PagedList = 16,
        Project = 17,
        InformationMenu = 18,
        StaffChoice = 19,
        Applicants = StaffChoice,
        CompanyRecords = 20,
        ConsoleDetails = 21,
        MagazineReview = 22,
        ProductDetails = 23,
        Event = 25,
        JobChange = 26,
        LevelUp = 27,
        ContractList = 28,
        ActionMenu = 29,
        CharacterViewer = 30,
        MarketResearch = 32,
        SeatChange = 33,
        Article = 35,
        ShopQueue = 37,
        ItemList = 40,
        ItemSeller = ItemList,
        PolicyChoice = 41,
        ContractDetail = 42,
        SoloWork = 43,
        ExpoBooth = 44,
        Sequel = 45, // its proposal
        Training = 47,
        FanChange = 49,
        Trophies = 50,
        DirectionPoints = 51,
        ContractDelivery = 52,
        FanGenerations = 53,
        OwnConsolePlan = 55,
        Ending = 56,
        OwnConsoleDone = 57,
        DevelopersWindow = 99,
        HighScores = 100,
        SaveChoice = 101,
    };
};

// What screen Message says, as FlowState::ModeCaption has it. From EndGame on they are questions.
struct MessageNumber {
    enum Number : int32_t {
        NoConnection = 3,
        NothingToLoad = 4,
        LastEmployee = 7,
        NewMagazine = 8,
        Saving = 50,
        Saved = 51,
        NoMoney = 52,
        ConsoleInWork = 60,
        FanLetter = 61,
        Visiting = 148,
        SaveRefused = 149,
        EndGame = 150,
        BeginAnew = 151, // though there is a suspended game, which it replaces
        EndHiring = 152,
        GiveUpProject = 153,
        ShipWithBugs = 154,
        StartOwnConsole = 155,
        LoadOlder = 156,             // though the suspended game, which it replaces, has more
        BeginBesideUnreadable = 157, // though there is a save that can't be read
        LoadBesideUnreadable = 158,
        Dismiss = 200,       // StaffState::SyainIndex
        AskForLicense = 201, // for ConsoleState::HardIndex
        ReplaceSave = 210,   // though the player's own save holds another company, or a later week
        EndUnsaved = 211,    // though storage refuses the game
    };
};

// What somebody is chosen for on screen StaffChoice, as CursorState::FormPageNow has it.
struct StaffPurpose {
    enum Purpose : int32_t {
        RaiseLevel,
        Dismiss,
        Hire,
        UseItem,
        Train,
        Planner,
        Designer,
        Musician,
        LookAtStaff, // while there are applicants
    };
};

// What screen Training shows, as CursorState::FormPageNow has it.
struct TrainingPage {
    enum Page : int32_t { Courses, Result };
};

} // namespace game
