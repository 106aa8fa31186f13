#pragma once

#include "game/catalogue/Rows.h"

namespace game {

// clang-format off

// Number, smallest office that gets it, name, price; per cent that it adds to sales; recognition that it adds
// to a project, and up to how much. They are listed in this order, and a new one goes wherever it fits, with
// a free number and a line in ADVERTISING_FANS. Saves don't know them.
inline constexpr SendenRow ADVERTISING[] = {
    { 0, 0, u"雑誌に広告",       300,  5,  6, 20},
    { 1, 0, u"ネット広告",       500,  5,  6, 25},
    { 2, 0, u"ラジオ広告",       800,  5,  7, 30},
    { 3, 0, u"体験版を配布",    1500,  5,  7, 30},
    { 4, 0, u"ちんどん屋",      2500,  7,  7, 40},
    { 5, 1, u"テレビＣＭ",      3500, 10,  8, 50},
    { 6, 1, u"着ぐるみショウ",  5000,  8,  8, 50},
    { 7, 1, u"ﾃﾚﾋﾞ番組ｽﾎﾟﾝｻｰ",  6500,  6,  8, 60},
    { 8, 1, u"ｷｬﾗﾊﾞﾝｶｰが走る", 12000, 12,  9, 60},
    { 9, 2, u"ｶｰﾄﾞｹﾞｰﾑ大会",   33000, 10, 15, 55},
    {10, 2, u"飛行船を飛ばす", 55000, 14, 12, 70},
    {11, 2, u"月面広告",       99000, 20, 20, 80},
};

// Number of the advertisement; of boys and girls in each generation, the fans that it wins, and up to how
// many. In any order.
inline constexpr SdKoukaRow ADVERTISING_FANS[] = {
    { 0, { 5,  30,  2,  20,  6,  20,  5,  20,  6,  30,  6,  40,  3,  40,  4,  40,  0,  20,  0,  20}},
    { 1, { 0,  40,  0,  20,  5,  40,  6,  50, 10,  40,  6,  40, 11,  50,  8,  50,  0,  30,  0,  20}},
    { 2, { 0,  60,  0,  20,  4,  60,  2,  50,  8,  50,  3,  80,  8,  50, 10,  50,  9, 110,  6, 110}},
    { 3, { 5,  80,  5,  20,  6,  30,  5,  20, 12,  50, 16,  90,  6,  50,  6,  80,  6,  80,  6,  50}},
    { 4, { 6, 120,  6, 120, 14,  30, 15,  20,  0,  50,  0,  80,  2,  80,  4, 150, 12, 160,  8, 160}},
    { 5, {15, 150, 12, 150,  9, 120,  8, 120, 12, 100, 11, 180,  8, 140,  7, 220,  7, 150,  8, 150}},
    { 6, {18, 100, 18, 100, 10, 120, 12, 150,  6,  80,  8,  80,  6,  50,  6,  40,  6, 100,  6, 100}},
    { 7, { 5, 350,  7, 200, 12, 300, 10, 270,  6,  80,  6, 300,  6, 150, 10,  50,  6, 200,  6, 250}},
    { 8, { 8, 350, 12, 200,  6, 300,  5, 270,  6, 250,  8, 350, 10, 150,  6,  50,  6, 180,  6, 180}},
    { 9, { 9, 400,  6, 400,  9, 370,  8, 350,  6, 200,  6, 200,  6, 400,  6, 300,  6, 120,  6, 150}},
    {10, {12, 580, 10, 540, 12, 660,  5, 620,  6, 600, 10, 580, 12, 520, 14, 500, 13, 350, 15, 400}},
    {11, {23, 999, 24, 999, 20, 999, 20, 999, 20, 959, 20, 959, 20, 929, 20, 929, 20, 899, 20, 899}},
};

// Number, smallest office that gets it, name, picture, price; one in how many is a super training; gain in
// program, scenario, graphics and sound, each with the points up to which it helps; the stamina that it
// costs. They are listed in this order, and a new one goes wherever it fits, with a free number. Saves don't
// know them.
inline constexpr EduRow TRAININGS[] = {
    { 0, 0, u"散歩",       2,   300, 10, { 0,  30,  3,  30,  3,  30,  0,  50,  20, 50}},
    { 1, 0, u"読書",       1,   300,  6, { 4,  30,  3,  50,  0,  30,  0,  50,  20, 50}},
    { 2, 0, u"映画鑑賞",   0,   500,  8, { 0,  60,  0,  50,  4,  45,  4,  50,  20, 50}},
    { 3, 0, u"アニメ鑑賞", 1,   700,  7, { 5,  55,  4,  45,  3,  70,  2,  55,  30, 50}},
    { 4, 0, u"ｹﾞｰﾑで遊ぶ", 1,  1000,  5, { 6,  60,  0,  80,  5,  60,  0,  50,  35, 50}},
    {14, 1, u"ｼﾞｮｷﾞﾝｸﾞ",   2,  1200,  8, { 4,  80,  0,  80,  0,  50,  5,  80,  40, 50}},
    { 8, 1, u"パチンコ",   0,   800,  1, {-2,  70, -2,  70, -2,  70, -2,  70,  50, 50}},
    { 7, 1, u"瞑想",       1,   900,  6, { 1,  80,  2,  80,  1,  80,  3,  80,  50, 50}},
    { 5, 1, u"音楽ﾗｲﾌﾞ",   0,  1600,  8, { 3,  80,  0,  80,  0,  50,  5,  80,  30, 50}},
    { 6, 1, u"ﾈｯﾄｻｰﾌｨﾝ",   1,  2800, 12, { 7,  85,  5,  60, -5,  30,  0,  30,  40, 50}},
    {15, 1, u"科学博物館", 1,  3000, 11, { 5,  85,  6,  60,  6,  60, -3,  30,  40, 50}},
    { 9, 2, u"大学で勉強", 2,  5500,  8, {-3,  70,  5,  80,  0,  70,  0,  70,  60, 50}},
    {10, 2, u"研究所",     0,  8000,  8, { 6,  70, -3,  80,  3,  70,  4,  70,  70, 50}},
    {11, 2, u"国内旅行",   2, 10500, 11, { 8,  80,  7,  80,  4,  80,  5,  80,  90, 50}},
    {12, 2, u"海外旅行",   2, 25000,  9, { 5, 100,  8, 100,  6, 100,  6, 100, 110, 50}},
    {13, 3, u"宇宙旅行",   2, 50000,  8, { 5, 150,  4, 150,  5, 150,  5, 150, 150, 50}},
};

// What an item does, by its number: the first four raise the project's value of that number.
struct ItemKind {
    enum Kind : int32_t { Bugs = 4, Fire, Drink, Textbook, Count };
};

// Number (ItemKind), 1 if it serves a game that is being made, 1 if it can be bought again, price, research
// data that it takes, name, description. Saves know the row: new ones go to the end, with the next number,
// and the build says what else they need.
inline constexpr ItemRow ITEMS[] = {
    {0, 1, 0, 2000, 30, u"おもしろﾃｸﾉﾛｼﾞｰ", u"研究ﾃﾞｰﾀを消費して|おもしろさをｱｯﾌﾟ"},
    {1, 1, 0, 2000, 30, u"独創性ﾃｸﾉﾛｼﾞｰ",   u"研究ﾃﾞｰﾀを消費して|独創性をｱｯﾌﾟする"},
    {2, 1, 0, 2000, 30, u"ｸﾞﾗﾌｨｯｸﾃｸﾉﾛｼﾞｰ",  u"研究ﾃﾞｰﾀを消費して|ｸﾞﾗﾌｨｯｸをｱｯﾌﾟする"},
    {3, 1, 0, 2000, 30, u"ﾅｲｽｻｳﾝﾄﾞﾃｸﾉﾛｼﾞｰ", u"研究ﾃﾞｰﾀを消費して|ｻｳﾝﾄﾞﾎﾟｲﾝﾄをｱｯﾌﾟ"},
    {4, 1, 0, 2000, 30, u"バク消しﾃｸﾉﾛｼﾞｰ", u"研究ﾃﾞｰﾀを消費して|バグを減少します"},
    {5, 1, 0, 2000, 30, u"炎テクノロジー",  u"研究ﾃﾞｰﾀを消費して|誰か社員が炎を出す"},
    {6, 0, 1,  500,  0, u"リポタンD2048",   u"全員の体力が回復し|研究ﾃﾞｰﾀが多く入る"},
    {7, 0, 1,  500,  0, u"転職の教科書",    u"社員の一人が他の|職業に転職できる"},
};

// 1 if it is offered from the start, name, price, weeks until somebody answers, description. Saves know the
// row: new ones go to the end, and Applicants says whom they reach.
inline constexpr BosyuRow RECRUITING[] = {
    {1, u"知り合い経由",       500, 1, u"社員の紹介で確かな人材を"},
    {1, u"雑誌で募集",        1200, 2, u"知識豊富な人材が集まる"},
    {1, u"ネットで募集",      5500, 2, u"初心者からﾍﾞﾃﾗﾝまで広く募集"},
    {0, u"専門学校で探す",    8000, 3, u"将来性のある人が見つかるかも"},
    {0, u"会社説明会を開く", 18000, 3, u"お金はかかるが確かな実績"},
    {0, u"ハリウッドで探す", 35000, 3, u"世界的に優秀な人を探せます"},
};

// Name, additional cost in per cent, description. Saves and rules know the row (Policy): new ones go to the
// end.
inline constexpr HousinRow POLICIES[] = {
    {u"通常開発",    0, u"特に何も指示しません|通常の開発方針です"},
    {u"速度優先 ",  20, u"開発速度を優先します|クオリティは度外視します"},
    {u"ｸｵﾘﾃｨ重視",  30, u"速度は遅くなりがちだが|ひらめきが生まれやすい"},
    {u"研究重視",   30, u"研究ﾃﾞｰﾀ収集を主にします|社員の成長に最適です"},
    {u"予算増額",  100, u"社員の気力が大幅ｱｯﾌﾟ|速度とｸｵﾘﾃｨを両立する"},
};

// clang-format on

} // namespace game
