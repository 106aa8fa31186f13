/*
 * Turns a hand-written list of time zones into a hash table that answers how many milliseconds a
 * zone lies from UTC. The list groups ids by offset, many ids in one space-separated text, which
 * keeps it short to read and edit; MakeTable splits those texts and gives each id its own entry.
 * UtcOffsets runs MakeTable on its first call, keeps the result in a local static and hands out
 * the same table from then on. The keys are views into the list's string literals, so building the
 * table copies no id text.
 */
#include "framework/bridge/UtcOffsets.h"

#include <unordered_map>

namespace pelta {
namespace {

// Standard offsets from UTC in minutes, as the zones kept them in early 2015, by the ids of that time.
struct Row {
    // East of UTC is positive, west is negative. Whole minutes are fine enough for the zones that
    // don't keep full hours, such as 345 for Asia/Kathmandu or -210 for America/St_Johns.
    // MakeTable does the conversion to milliseconds, so a value written here in another unit would
    // come out wrong by that factor.
    int32_t minutes;
    // Ids are parted by exactly one space, with none in front. A second space in a row, or a
    // leading one, would put an empty id into the table. The text has to outlive the table, since
    // the keys point into it; string literals do, as they last for the whole run of the program.
    StringView ids;
};
// Neighbouring literals are joined by the compiler before anything is split, so each piece but the
// last in a row has to end with a space. Without it, "Pacific/Johnston " and "Pacific/Rarotonga"
// would fuse into one id that nobody asks for, and neither zone would be found. The sign in the
// Etc ids runs against the offset: Etc/GMT+12 belongs to -720 and Etc/GMT-14 to 840. Rows are
// sorted by offset for the reader alone; the code doesn't rely on it. To move a zone to another
// offset, take its id out of the old row as well.
constexpr Row Rows[] = {
    {-720, u"Etc/GMT+12"},
    {-660, u"Etc/GMT+11 Pacific/Midway Pacific/Niue Pacific/Pago_Pago Pacific/Samoa US/Samoa"},
    {-600, u"America/Adak America/Atka Etc/GMT+10 HST Pacific/Honolulu Pacific/Johnston "
           u"Pacific/Rarotonga Pacific/Tahiti SystemV/HST10 US/Aleutian US/Hawaii"},
    {-570, u"Pacific/Marquesas"},
    {-540, u"AST America/Anchorage America/Juneau America/Nome America/Sitka America/Yakutat "
           u"Etc/GMT+9 Pacific/Gambier SystemV/YST9 SystemV/YST9YDT US/Alaska"},
    {-480, u"America/Dawson America/Ensenada America/Los_Angeles America/Metlakatla "
           u"America/Santa_Isabel America/Tijuana America/Vancouver America/Whitehorse "
           u"Canada/Pacific Canada/Yukon Etc/GMT+8 Mexico/BajaNorte PST PST8PDT Pacific/Pitcairn "
           u"SystemV/PST8 SystemV/PST8PDT US/Pacific US/Pacific-New"},
    {-420, u"America/Boise America/Cambridge_Bay America/Chihuahua America/Creston "
           u"America/Dawson_Creek America/Denver America/Edmonton America/Hermosillo "
           u"America/Inuvik America/Mazatlan America/Ojinaga America/Phoenix America/Shiprock "
           u"America/Yellowknife Canada/Mountain Etc/GMT+7 MST MST7MDT Mexico/BajaSur Navajo PNT "
           u"SystemV/MST7 SystemV/MST7MDT US/Arizona US/Mountain"},
    {-360, u"America/Bahia_Banderas America/Belize America/Chicago America/Costa_Rica "
           u"America/El_Salvador America/Guatemala America/Indiana/Knox America/Indiana/Tell_City "
           u"America/Knox_IN America/Managua America/Matamoros America/Menominee America/Merida "
           u"America/Mexico_City America/Monterrey America/North_Dakota/Beulah "
           u"America/North_Dakota/Center America/North_Dakota/New_Salem America/Rainy_River "
           u"America/Rankin_Inlet America/Regina America/Resolute America/Swift_Current "
           u"America/Tegucigalpa America/Winnipeg CST CST6CDT Canada/Central "
           u"Canada/East-Saskatchewan Canada/Saskatchewan Etc/GMT+6 Mexico/General "
           u"Pacific/Galapagos SystemV/CST6 SystemV/CST6CDT US/Central US/Indiana-Starke"},
    {-300, u"America/Atikokan America/Bogota America/Cancun America/Cayman America/Coral_Harbour "
           u"America/Detroit America/Eirunepe America/Fort_Wayne America/Guayaquil America/Havana "
           u"America/Indiana/Indianapolis America/Indiana/Marengo America/Indiana/Petersburg "
           u"America/Indiana/Vevay America/Indiana/Vincennes America/Indiana/Winamac "
           u"America/Indianapolis America/Iqaluit America/Jamaica America/Kentucky/Louisville "
           u"America/Kentucky/Monticello America/Lima America/Louisville America/Montreal "
           u"America/Nassau America/New_York America/Nipigon America/Panama America/Pangnirtung "
           u"America/Port-au-Prince America/Porto_Acre America/Rio_Branco America/Thunder_Bay "
           u"America/Toronto Brazil/Acre Canada/Eastern Chile/EasterIsland Cuba EST EST5EDT "
           u"Etc/GMT+5 IET Jamaica Pacific/Easter SystemV/EST5 SystemV/EST5EDT US/East-Indiana "
           u"US/Eastern US/Michigan"},
    {-270, u"America/Caracas"},
    {-240, u"America/Anguilla America/Antigua America/Aruba America/Asuncion America/Barbados "
           u"America/Blanc-Sablon America/Boa_Vista America/Campo_Grande America/Cuiaba "
           u"America/Curacao America/Dominica America/Glace_Bay America/Goose_Bay "
           u"America/Grand_Turk America/Grenada America/Guadeloupe America/Guyana America/Halifax "
           u"America/Kralendijk America/La_Paz America/Lower_Princes America/Manaus "
           u"America/Marigot America/Martinique America/Moncton America/Montserrat "
           u"America/Port_of_Spain America/Porto_Velho America/Puerto_Rico America/Santo_Domingo "
           u"America/St_Barthelemy America/St_Kitts America/St_Lucia America/St_Thomas "
           u"America/St_Vincent America/Thule America/Tortola America/Virgin Atlantic/Bermuda "
           u"Brazil/West Canada/Atlantic Etc/GMT+4 PRT SystemV/AST4 SystemV/AST4ADT"},
    {-210, u"America/St_Johns CNT Canada/Newfoundland"},
    {-180, u"AGT America/Araguaina America/Argentina/Buenos_Aires America/Argentina/Catamarca "
           u"America/Argentina/ComodRivadavia America/Argentina/Cordoba America/Argentina/Jujuy "
           u"America/Argentina/La_Rioja America/Argentina/Mendoza America/Argentina/Rio_Gallegos "
           u"America/Argentina/Salta America/Argentina/San_Juan America/Argentina/San_Luis "
           u"America/Argentina/Tucuman America/Argentina/Ushuaia America/Bahia America/Belem "
           u"America/Buenos_Aires America/Catamarca America/Cayenne America/Cordoba "
           u"America/Fortaleza America/Godthab America/Jujuy America/Maceio America/Mendoza "
           u"America/Miquelon America/Montevideo America/Paramaribo America/Recife America/Rosario "
           u"America/Santarem America/Santiago America/Sao_Paulo Antarctica/Palmer "
           u"Antarctica/Rothera Atlantic/Stanley BET Brazil/East Chile/Continental Etc/GMT+3"},
    {-120, u"America/Noronha Atlantic/South_Georgia Brazil/DeNoronha Etc/GMT+2"},
    {-60, u"America/Scoresbysund Atlantic/Azores Atlantic/Cape_Verde Etc/GMT+1"},
    {0, u"Africa/Abidjan Africa/Accra Africa/Bamako Africa/Banjul Africa/Bissau "
        u"Africa/Casablanca Africa/Conakry Africa/Dakar Africa/El_Aaiun Africa/Freetown "
        u"Africa/Lome Africa/Monrovia Africa/Nouakchott Africa/Ouagadougou Africa/Sao_Tome "
        u"Africa/Timbuktu America/Danmarkshavn Antarctica/Troll Atlantic/Canary Atlantic/Faeroe "
        u"Atlantic/Faroe Atlantic/Madeira Atlantic/Reykjavik Atlantic/St_Helena Eire Etc/GMT "
        u"Etc/GMT+0 Etc/GMT-0 Etc/GMT0 Etc/Greenwich Etc/UCT Etc/UTC Etc/Universal Etc/Zulu "
        u"Europe/Belfast Europe/Dublin Europe/Guernsey Europe/Isle_of_Man Europe/Jersey "
        u"Europe/Lisbon Europe/London GB GB-Eire GMT GMT0 Greenwich Iceland Portugal UCT UTC "
        u"Universal WET Zulu"},
    {60, u"Africa/Algiers Africa/Bangui Africa/Brazzaville Africa/Ceuta Africa/Douala "
         u"Africa/Kinshasa Africa/Lagos Africa/Libreville Africa/Luanda Africa/Malabo "
         u"Africa/Ndjamena Africa/Niamey Africa/Porto-Novo Africa/Tunis Africa/Windhoek "
         u"Arctic/Longyearbyen Atlantic/Jan_Mayen CET ECT Etc/GMT-1 Europe/Amsterdam "
         u"Europe/Andorra Europe/Belgrade Europe/Berlin Europe/Bratislava Europe/Brussels "
         u"Europe/Budapest Europe/Busingen Europe/Copenhagen Europe/Gibraltar Europe/Ljubljana "
         u"Europe/Luxembourg Europe/Madrid Europe/Malta Europe/Monaco Europe/Oslo Europe/Paris "
         u"Europe/Podgorica Europe/Prague Europe/Rome Europe/San_Marino Europe/Sarajevo "
         u"Europe/Skopje Europe/Stockholm Europe/Tirane Europe/Vaduz Europe/Vatican "
         u"Europe/Vienna Europe/Warsaw Europe/Zagreb Europe/Zurich MET Poland"},
    {120, u"ART Africa/Blantyre Africa/Bujumbura Africa/Cairo Africa/Gaborone Africa/Harare "
          u"Africa/Johannesburg Africa/Kigali Africa/Lubumbashi Africa/Lusaka Africa/Maputo "
          u"Africa/Maseru Africa/Mbabane Africa/Tripoli Asia/Amman Asia/Beirut Asia/Damascus "
          u"Asia/Gaza Asia/Hebron Asia/Istanbul Asia/Jerusalem Asia/Nicosia Asia/Tel_Aviv CAT EET "
          u"Egypt Etc/GMT-2 Europe/Athens Europe/Bucharest Europe/Chisinau Europe/Helsinki "
          u"Europe/Istanbul Europe/Kaliningrad Europe/Kiev Europe/Mariehamn Europe/Nicosia "
          u"Europe/Riga Europe/Sofia Europe/Tallinn Europe/Tiraspol Europe/Uzhgorod "
          u"Europe/Vilnius Europe/Zaporozhye Israel Libya Turkey"},
    {180, u"Africa/Addis_Ababa Africa/Asmara Africa/Asmera Africa/Dar_es_Salaam Africa/Djibouti "
          u"Africa/Juba Africa/Kampala Africa/Khartoum Africa/Mogadishu Africa/Nairobi "
          u"Antarctica/Syowa Asia/Aden Asia/Baghdad Asia/Bahrain Asia/Kuwait Asia/Qatar "
          u"Asia/Riyadh EAT Etc/GMT-3 Europe/Minsk Europe/Moscow Europe/Simferopol "
          u"Europe/Volgograd Indian/Antananarivo Indian/Comoro Indian/Mayotte W-SU"},
    {187, u"Asia/Riyadh87 Asia/Riyadh88 Asia/Riyadh89 Mideast/Riyadh87 Mideast/Riyadh88 "
          u"Mideast/Riyadh89"},
    {210, u"Asia/Tehran Iran"},
    {240, u"Asia/Baku Asia/Dubai Asia/Muscat Asia/Tbilisi Asia/Yerevan Etc/GMT-4 Europe/Samara "
          u"Indian/Mahe Indian/Mauritius Indian/Reunion NET"},
    {270, u"Asia/Kabul"},
    {300, u"Antarctica/Mawson Asia/Aqtau Asia/Aqtobe Asia/Ashgabat Asia/Ashkhabad Asia/Dushanbe "
          u"Asia/Karachi Asia/Oral Asia/Samarkand Asia/Tashkent Asia/Yekaterinburg Etc/GMT-5 "
          u"Indian/Kerguelen Indian/Maldives PLT"},
    {330, u"Asia/Calcutta Asia/Colombo Asia/Kolkata IST"},
    {345, u"Asia/Kathmandu Asia/Katmandu"},
    {360, u"Antarctica/Vostok Asia/Almaty Asia/Bishkek Asia/Dacca Asia/Dhaka Asia/Kashgar "
          u"Asia/Novosibirsk Asia/Omsk Asia/Qyzylorda Asia/Thimbu Asia/Thimphu Asia/Urumqi BST "
          u"Etc/GMT-6 Indian/Chagos"},
    {390, u"Asia/Rangoon Indian/Cocos"},
    {420, u"Antarctica/Davis Asia/Bangkok Asia/Ho_Chi_Minh Asia/Hovd Asia/Jakarta "
          u"Asia/Krasnoyarsk Asia/Novokuznetsk Asia/Phnom_Penh Asia/Pontianak Asia/Saigon "
          u"Asia/Vientiane Etc/GMT-7 Indian/Christmas VST"},
    {480, u"Antarctica/Casey Asia/Brunei Asia/Chita Asia/Choibalsan Asia/Chongqing Asia/Chungking "
          u"Asia/Harbin Asia/Hong_Kong Asia/Irkutsk Asia/Kuala_Lumpur Asia/Kuching Asia/Macao "
          u"Asia/Macau Asia/Makassar Asia/Manila Asia/Shanghai Asia/Singapore Asia/Taipei "
          u"Asia/Ujung_Pandang Asia/Ulaanbaatar Asia/Ulan_Bator Australia/Perth Australia/West "
          u"CTT Etc/GMT-8 Hongkong PRC Singapore"},
    {525, u"Australia/Eucla"},
    {540, u"Asia/Dili Asia/Jayapura Asia/Khandyga Asia/Pyongyang Asia/Seoul Asia/Tokyo "
          u"Asia/Yakutsk Etc/GMT-9 JST Japan Pacific/Palau ROK"},
    {570, u"ACT Australia/Adelaide Australia/Broken_Hill Australia/Darwin Australia/North "
          u"Australia/South Australia/Yancowinna"},
    {600, u"AET Antarctica/DumontDUrville Asia/Magadan Asia/Sakhalin Asia/Ust-Nera "
          u"Asia/Vladivostok Australia/ACT Australia/Brisbane Australia/Canberra Australia/Currie "
          u"Australia/Hobart Australia/Lindeman Australia/Melbourne Australia/NSW "
          u"Australia/Queensland Australia/Sydney Australia/Tasmania Australia/Victoria "
          u"Etc/GMT-10 Pacific/Chuuk Pacific/Guam Pacific/Port_Moresby Pacific/Saipan "
          u"Pacific/Truk Pacific/Yap"},
    {630, u"Australia/LHI Australia/Lord_Howe"},
    {660, u"Antarctica/Macquarie Asia/Srednekolymsk Etc/GMT-11 Pacific/Bougainville Pacific/Efate "
          u"Pacific/Guadalcanal Pacific/Kosrae Pacific/Noumea Pacific/Pohnpei Pacific/Ponape SST"},
    {690, u"Pacific/Norfolk"},
    {720, u"Antarctica/McMurdo Antarctica/South_Pole Asia/Anadyr Asia/Kamchatka Etc/GMT-12 "
          u"Kwajalein NST NZ Pacific/Auckland Pacific/Fiji Pacific/Funafuti Pacific/Kwajalein "
          u"Pacific/Majuro Pacific/Nauru Pacific/Tarawa Pacific/Wake Pacific/Wallis"},
    {765, u"NZ-CHAT Pacific/Chatham"},
    {780, u"Etc/GMT-13 MIT Pacific/Apia Pacific/Enderbury Pacific/Fakaofo Pacific/Tongatapu"},
    {840, u"Etc/GMT-14 Pacific/Kiritimati"},
};

// Returns the table by value, which is sound although its keys are views: they refer to the
// literals behind Rows and not to anything local to this function.
std::unordered_map<StringView, int32_t> MakeTable() {
    std::unordered_map<StringView, int32_t> table;
    for (const Row& row : Rows) {
        // Works on a copy of the view, so the constant row stays as it is while the copy shrinks
        // from the front. Each round removes at least one character, even when the id found is
        // empty, so the loop comes to an end. A row with an empty text would add nothing.
        for (StringView ids = row.ids; !ids.empty();) {
            // For the last id there is no space left and find returns npos; substr then cuts the
            // length down to what remains, so that id needs no case of its own.
            StringView id = ids.substr(0, ids.find(u' '));
            // The product stays well within int32_t: the largest offset, 840, gives 50400000, and
            // the smallest, -720, gives -43200000. Since emplace leaves an existing entry alone,
            // an id listed in two rows would silently keep the offset of the row that comes first.
            table.emplace(id, row.minutes * 60000);
            // Drops the id together with the space behind it. The last id has no such space, and
            // removing more characters than the view holds is undefined, hence the minimum. With
            // "NZ-CHAT Pacific/Chatham", 23 characters long, the first round removes 7 + 1 and
            // leaves 15; the second finds an id of 15, would remove 16, is held to 15, and the
            // loop ends. Both ids get 765 * 60000 = 45900000.
            ids.remove_prefix(std::min(ids.size(), id.size() + 1));
        }
    }
    return table;
}

} // namespace

// Ids are matched exactly, with upper and lower case told apart: "UTC" is found, "utc" isn't. An
// id that no row has is simply absent, so look it up with find and decide there what a miss means;
// a miss must not be taken for 0, which is a real offset here. The offsets don't move with
// daylight saving time: Europe/London gives 0 in summer too.
const std::unordered_map<StringView, int32_t>& UtcOffsets() {
    // Built once, on the first call; C++ makes other threads that arrive meanwhile wait until it
    // is complete. As Rows is a compile-time constant, even the initializer of a global elsewhere
    // may call this.
    static const auto table = MakeTable();
    // The reference stays valid until the statics are destroyed at exit, and the table is const,
    // so callers may keep it and read it from several threads without a lock.
    return table;
}

} // namespace pelta
