#include "framework/bridge/UtcOffsets.h"

#include <unordered_map>

namespace pelta {
namespace {

// Standard offsets from UTC in minutes, as the zones kept them in early 2015. The ids are those that the phones of that
// time listed.
struct Row {
    int32_t minutes;
    StringView ids;
};
constexpr Row Rows[] = {
    {-720, u"Etc/GMT+12"},
    {-660, u"Etc/GMT+11 Pacific/Midway Pacific/Niue Pacific/Pago_Pago Pacific/Samoa US/Samoa"},
    {-600, u"America/Adak America/Atka Etc/GMT+10 HST Pacific/Honolulu Pacific/Johnston Pacific/Rarotonga Pacific/Tahiti "
     u"SystemV/HST10 US/Aleutian US/Hawaii"},
    {-570, u"Pacific/Marquesas"},
    {-540, u"AST America/Anchorage America/Juneau America/Nome America/Sitka America/Yakutat Etc/GMT+9 Pacific/Gambier "
     u"SystemV/YST9 SystemV/YST9YDT US/Alaska"},
    {-480, u"America/Dawson America/Ensenada America/Los_Angeles America/Metlakatla America/Santa_Isabel America/Tijuana "
     u"America/Vancouver America/Whitehorse Canada/Pacific Canada/Yukon Etc/GMT+8 Mexico/BajaNorte PST PST8PDT "
     u"Pacific/Pitcairn SystemV/PST8 SystemV/PST8PDT US/Pacific US/Pacific-New"},
    {-420, u"America/Boise America/Cambridge_Bay America/Chihuahua America/Creston America/Dawson_Creek America/Denver "
     u"America/Edmonton America/Hermosillo America/Inuvik America/Mazatlan America/Ojinaga America/Phoenix "
     u"America/Shiprock America/Yellowknife Canada/Mountain Etc/GMT+7 MST MST7MDT Mexico/BajaSur Navajo PNT "
     u"SystemV/MST7 SystemV/MST7MDT US/Arizona US/Mountain"},
    {-360, u"America/Bahia_Banderas America/Belize America/Chicago America/Costa_Rica America/El_Salvador "
     u"America/Guatemala America/Indiana/Knox America/Indiana/Tell_City America/Knox_IN America/Managua "
     u"America/Matamoros America/Menominee America/Merida America/Mexico_City America/Monterrey "
     u"America/North_Dakota/Beulah America/North_Dakota/Center America/North_Dakota/New_Salem America/Rainy_River "
     u"America/Rankin_Inlet America/Regina America/Resolute America/Swift_Current America/Tegucigalpa "
     u"America/Winnipeg CST CST6CDT Canada/Central Canada/East-Saskatchewan Canada/Saskatchewan Etc/GMT+6 "
     u"Mexico/General Pacific/Galapagos SystemV/CST6 SystemV/CST6CDT US/Central US/Indiana-Starke"},
    {-300, u"America/Atikokan America/Bogota America/Cancun America/Cayman America/Coral_Harbour America/Detroit "
     u"America/Eirunepe America/Fort_Wayne America/Guayaquil America/Havana America/Indiana/Indianapolis "
     u"America/Indiana/Marengo America/Indiana/Petersburg America/Indiana/Vevay America/Indiana/Vincennes "
     u"America/Indiana/Winamac America/Indianapolis America/Iqaluit America/Jamaica America/Kentucky/Louisville "
     u"America/Kentucky/Monticello America/Lima America/Louisville America/Montreal America/Nassau "
     u"America/New_York America/Nipigon America/Panama America/Pangnirtung America/Port-au-Prince "
     u"America/Porto_Acre America/Rio_Branco America/Thunder_Bay America/Toronto Brazil/Acre Canada/Eastern "
     u"Chile/EasterIsland Cuba EST EST5EDT Etc/GMT+5 IET Jamaica Pacific/Easter SystemV/EST5 SystemV/EST5EDT "
     u"US/East-Indiana US/Eastern US/Michigan"},
    {-270, u"America/Caracas"},
    {-240, u"America/Anguilla America/Antigua America/Aruba America/Asuncion America/Barbados America/Blanc-Sablon "
     u"America/Boa_Vista America/Campo_Grande America/Cuiaba America/Curacao America/Dominica America/Glace_Bay "
     u"America/Goose_Bay America/Grand_Turk America/Grenada America/Guadeloupe America/Guyana America/Halifax "
     u"America/Kralendijk America/La_Paz America/Lower_Princes America/Manaus America/Marigot America/Martinique "
     u"America/Moncton America/Montserrat America/Port_of_Spain America/Porto_Velho America/Puerto_Rico "
     u"America/Santo_Domingo America/St_Barthelemy America/St_Kitts America/St_Lucia America/St_Thomas "
     u"America/St_Vincent America/Thule America/Tortola America/Virgin Atlantic/Bermuda Brazil/West "
     u"Canada/Atlantic Etc/GMT+4 PRT SystemV/AST4 SystemV/AST4ADT"},
    {-210, u"America/St_Johns CNT Canada/Newfoundland"},
    {-180, u"AGT America/Araguaina America/Argentina/Buenos_Aires America/Argentina/Catamarca "
     u"America/Argentina/ComodRivadavia America/Argentina/Cordoba America/Argentina/Jujuy "
     u"America/Argentina/La_Rioja America/Argentina/Mendoza America/Argentina/Rio_Gallegos America/Argentina/Salta "
     u"America/Argentina/San_Juan America/Argentina/San_Luis America/Argentina/Tucuman America/Argentina/Ushuaia "
     u"America/Bahia America/Belem America/Buenos_Aires America/Catamarca America/Cayenne America/Cordoba "
     u"America/Fortaleza America/Godthab America/Jujuy America/Maceio America/Mendoza America/Miquelon "
     u"America/Montevideo America/Paramaribo America/Recife America/Rosario America/Santarem America/Santiago "
     u"America/Sao_Paulo Antarctica/Palmer Antarctica/Rothera Atlantic/Stanley BET Brazil/East Chile/Continental "
     u"Etc/GMT+3"},
    {-120, u"America/Noronha Atlantic/South_Georgia Brazil/DeNoronha Etc/GMT+2"},
    {-60, u"America/Scoresbysund Atlantic/Azores Atlantic/Cape_Verde Etc/GMT+1"},
    {0, u"Africa/Abidjan Africa/Accra Africa/Bamako Africa/Banjul Africa/Bissau Africa/Casablanca Africa/Conakry "
     u"Africa/Dakar Africa/El_Aaiun Africa/Freetown Africa/Lome Africa/Monrovia Africa/Nouakchott "
     u"Africa/Ouagadougou Africa/Sao_Tome Africa/Timbuktu America/Danmarkshavn Antarctica/Troll Atlantic/Canary "
     u"Atlantic/Faeroe Atlantic/Faroe Atlantic/Madeira Atlantic/Reykjavik Atlantic/St_Helena Eire Etc/GMT "
     u"Etc/GMT+0 Etc/GMT-0 Etc/GMT0 Etc/Greenwich Etc/UCT Etc/UTC Etc/Universal Etc/Zulu Europe/Belfast "
     u"Europe/Dublin Europe/Guernsey Europe/Isle_of_Man Europe/Jersey Europe/Lisbon Europe/London GB GB-Eire GMT "
     u"GMT0 Greenwich Iceland Portugal UCT UTC Universal WET Zulu"},
    {60, u"Africa/Algiers Africa/Bangui Africa/Brazzaville Africa/Ceuta Africa/Douala Africa/Kinshasa Africa/Lagos "
     u"Africa/Libreville Africa/Luanda Africa/Malabo Africa/Ndjamena Africa/Niamey Africa/Porto-Novo Africa/Tunis "
     u"Africa/Windhoek Arctic/Longyearbyen Atlantic/Jan_Mayen CET ECT Etc/GMT-1 Europe/Amsterdam Europe/Andorra "
     u"Europe/Belgrade Europe/Berlin Europe/Bratislava Europe/Brussels Europe/Budapest Europe/Busingen "
     u"Europe/Copenhagen Europe/Gibraltar Europe/Ljubljana Europe/Luxembourg Europe/Madrid Europe/Malta "
     u"Europe/Monaco Europe/Oslo Europe/Paris Europe/Podgorica Europe/Prague Europe/Rome Europe/San_Marino "
     u"Europe/Sarajevo Europe/Skopje Europe/Stockholm Europe/Tirane Europe/Vaduz Europe/Vatican Europe/Vienna "
     u"Europe/Warsaw Europe/Zagreb Europe/Zurich MET Poland"},
    {120, u"ART Africa/Blantyre Africa/Bujumbura Africa/Cairo Africa/Gaborone Africa/Harare Africa/Johannesburg "
     u"Africa/Kigali Africa/Lubumbashi Africa/Lusaka Africa/Maputo Africa/Maseru Africa/Mbabane Africa/Tripoli "
     u"Asia/Amman Asia/Beirut Asia/Damascus Asia/Gaza Asia/Hebron Asia/Istanbul Asia/Jerusalem Asia/Nicosia "
     u"Asia/Tel_Aviv CAT EET Egypt Etc/GMT-2 Europe/Athens Europe/Bucharest Europe/Chisinau Europe/Helsinki "
     u"Europe/Istanbul Europe/Kaliningrad Europe/Kiev Europe/Mariehamn Europe/Nicosia Europe/Riga Europe/Sofia "
     u"Europe/Tallinn Europe/Tiraspol Europe/Uzhgorod Europe/Vilnius Europe/Zaporozhye Israel Libya Turkey"},
    {180, u"Africa/Addis_Ababa Africa/Asmara Africa/Asmera Africa/Dar_es_Salaam Africa/Djibouti Africa/Juba "
     u"Africa/Kampala Africa/Khartoum Africa/Mogadishu Africa/Nairobi Antarctica/Syowa Asia/Aden Asia/Baghdad "
     u"Asia/Bahrain Asia/Kuwait Asia/Qatar Asia/Riyadh EAT Etc/GMT-3 Europe/Minsk Europe/Moscow Europe/Simferopol "
     u"Europe/Volgograd Indian/Antananarivo Indian/Comoro Indian/Mayotte W-SU"},
    {187, u"Asia/Riyadh87 Asia/Riyadh88 Asia/Riyadh89 Mideast/Riyadh87 Mideast/Riyadh88 Mideast/Riyadh89"},
    {210, u"Asia/Tehran Iran"},
    {240, u"Asia/Baku Asia/Dubai Asia/Muscat Asia/Tbilisi Asia/Yerevan Etc/GMT-4 Europe/Samara Indian/Mahe "
     u"Indian/Mauritius Indian/Reunion NET"},
    {270, u"Asia/Kabul"},
    {300, u"Antarctica/Mawson Asia/Aqtau Asia/Aqtobe Asia/Ashgabat Asia/Ashkhabad Asia/Dushanbe Asia/Karachi Asia/Oral "
     u"Asia/Samarkand Asia/Tashkent Asia/Yekaterinburg Etc/GMT-5 Indian/Kerguelen Indian/Maldives PLT"},
    {330, u"Asia/Calcutta Asia/Colombo Asia/Kolkata IST"},
    {345, u"Asia/Kathmandu Asia/Katmandu"},
    {360, u"Antarctica/Vostok Asia/Almaty Asia/Bishkek Asia/Dacca Asia/Dhaka Asia/Kashgar Asia/Novosibirsk Asia/Omsk "
     u"Asia/Qyzylorda Asia/Thimbu Asia/Thimphu Asia/Urumqi BST Etc/GMT-6 Indian/Chagos"},
    {390, u"Asia/Rangoon Indian/Cocos"},
    {420, u"Antarctica/Davis Asia/Bangkok Asia/Ho_Chi_Minh Asia/Hovd Asia/Jakarta Asia/Krasnoyarsk Asia/Novokuznetsk "
     u"Asia/Phnom_Penh Asia/Pontianak Asia/Saigon Asia/Vientiane Etc/GMT-7 Indian/Christmas VST"},
    {480, u"Antarctica/Casey Asia/Brunei Asia/Chita Asia/Choibalsan Asia/Chongqing Asia/Chungking Asia/Harbin "
     u"Asia/Hong_Kong Asia/Irkutsk Asia/Kuala_Lumpur Asia/Kuching Asia/Macao Asia/Macau Asia/Makassar Asia/Manila "
     u"Asia/Shanghai Asia/Singapore Asia/Taipei Asia/Ujung_Pandang Asia/Ulaanbaatar Asia/Ulan_Bator "
     u"Australia/Perth Australia/West CTT Etc/GMT-8 Hongkong PRC Singapore"},
    {525, u"Australia/Eucla"},
    {540, u"Asia/Dili Asia/Jayapura Asia/Khandyga Asia/Pyongyang Asia/Seoul Asia/Tokyo Asia/Yakutsk Etc/GMT-9 JST Japan "
     u"Pacific/Palau ROK"},
    {570, u"ACT Australia/Adelaide Australia/Broken_Hill Australia/Darwin Australia/North Australia/South "
     u"Australia/Yancowinna"},
    {600, u"AET Antarctica/DumontDUrville Asia/Magadan Asia/Sakhalin Asia/Ust-Nera Asia/Vladivostok Australia/ACT "
     u"Australia/Brisbane Australia/Canberra Australia/Currie Australia/Hobart Australia/Lindeman "
     u"Australia/Melbourne Australia/NSW Australia/Queensland Australia/Sydney Australia/Tasmania "
     u"Australia/Victoria Etc/GMT-10 Pacific/Chuuk Pacific/Guam Pacific/Port_Moresby Pacific/Saipan Pacific/Truk "
     u"Pacific/Yap"},
    {630, u"Australia/LHI Australia/Lord_Howe"},
    {660, u"Antarctica/Macquarie Asia/Srednekolymsk Etc/GMT-11 Pacific/Bougainville Pacific/Efate Pacific/Guadalcanal "
     u"Pacific/Kosrae Pacific/Noumea Pacific/Pohnpei Pacific/Ponape SST"},
    {690, u"Pacific/Norfolk"},
    {720, u"Antarctica/McMurdo Antarctica/South_Pole Asia/Anadyr Asia/Kamchatka Etc/GMT-12 Kwajalein NST NZ "
     u"Pacific/Auckland Pacific/Fiji Pacific/Funafuti Pacific/Kwajalein Pacific/Majuro Pacific/Nauru "
     u"Pacific/Tarawa Pacific/Wake Pacific/Wallis"},
    {765, u"NZ-CHAT Pacific/Chatham"},
    {780, u"Etc/GMT-13 MIT Pacific/Apia Pacific/Enderbury Pacific/Fakaofo Pacific/Tongatapu"},
    {840, u"Etc/GMT-14 Pacific/Kiritimati"},
};

std::unordered_map<StringView, int32_t> MakeTable() {
    std::unordered_map<StringView, int32_t> table;
    for (const Row& row : Rows) {
        for (StringView ids = row.ids; !ids.empty();) {
            StringView id = ids.substr(0, ids.find(u' '));
            table.emplace(id, row.minutes * 60000);
            ids.remove_prefix(std::min(ids.size(), id.size() + 1));
        }
    }
    return table;
}

} // namespace

const std::unordered_map<StringView, int32_t>& UtcOffsets() {
    static const auto table = MakeTable();
    return table;
}

} // namespace pelta
