#pragma once

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace game {

// What people say over their heads.
struct Words {
    static constexpr pelta::Table<pelta::StringView, 45> fukiList{
        u"おはよう",     u"さよなら",     u"つかれた",       u"よろしく",         u"ねぇねぇ",
        u"ふーん",       u"どっこいしょ", u"よいしょ",       u"ふむふむ",         u"なるほど！",
        u"いいね！",     u"そうか！",     u"めんどくさい",   u"いらっしゃいませ", u"ようこそ",
        u"ひまだなあ",   u"がんばるぞ",   u"おつかれー",     u"さいならー",       u"ばいばい",
        u"失礼します",   u"やったー!!",   u"おりゃー!!",     u"しょんぼり…",      u"取材です",
        u"お願いします", u"どきどき",     u"わあ!!すごい!!", u"つまらない…",      u"すごいなあ",
        u"まあステキ!!", u"うーむ",       u"他に行こう",     u"おもしろい",       u"感動した",
        u"取材完了",     u"ごくろうさま", u"またよろしく",   u"もうちょい",       u"あと少し",
        u"よくできた",   u"順調だ",       u"いいかんじ",     u"あちゃー…",        u"また遊んでね!!"};
};

// The words that rules and screens choose, by number.
struct Word {
    enum Number : int32_t {
        GoodMorning = 0,
        Tired = 2,
        Hey = 4,
        Hmm = 5,
        HeaveHo = 6,
        ISee = 9,
        Bored = 15,
        DoMyBest = 16,
        Goodbye = 17, // the first of four
        Hooray = 21,
        HereGoes = 22,
        Dejected = 23,
        Interview = 24,
        Excited = 26,
        Visitor = 27, // the first of eight
        Moved = 34,
        NearlyThere = 38, // the first of two
        WellDone = 40,
        GoingWell = 41,
        LooksGood = 42,
        OhDear = 43,
    };
};

} // namespace game
