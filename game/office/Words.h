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

// The words that the rules choose, by number.
struct Word {
    static constexpr int32_t GoodMorning = 0, Tired = 2, Hey = 4, Hmm = 5, HeaveHo = 6, ISee = 9, Bored = 15;
    static constexpr int32_t Goodbye = 17; // the first of four
    static constexpr int32_t Interview = 24;
    static constexpr int32_t Visitor = 27;     // the first of eight
    static constexpr int32_t NearlyThere = 38; // the first of two
    static constexpr int32_t WellDone = 40, GoingWell = 41, LooksGood = 42;
};

} // namespace game
