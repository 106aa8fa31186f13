# Holds the order of the rooms: a file includes what lies in its own room, beside it or below.
BEGIN {
    rooms = "platform | framework/core | framework/storage | framework/bridge | " \
            "framework/resources framework/graphics framework/text | framework/app framework/online | " \
            "game/state | game/media game/store | game/catalogue game/sim game/office game/saves | " \
            "game/view | game/screen game/menus game/online | game/app | game"
    count = split(rooms, floors, " *[|] *")
    for (i = 1; i <= count; i++) {
        beside = split(floors[i], names, " ")
        for (j = 1; j <= beside; j++) floor[names[j]] = i
    }
}
function room(path) {
    match(path, /^(framework|game)\/[a-z]+\//) || match(path, /^[a-z]+\//)
    return substr(path, 1, RLENGTH - 1)
}
FNR == 1 {
    own = room(FILENAME)
    if (!(own in floor)) tell("no floor is known for " own)
}
/^#include "/ {
    split($0, parts, "\"")
    other = room(parts[2])
    if (!(other in floor)) tell("no floor is known for " other)
    else if (floor[other] > floor[own]) tell(own " lies below " other ", and can't include it")
}
function tell(what) {
    print FILENAME ":" FNR ": error: " what > "/dev/stderr"
    failed = 1
}
END { exit failed }
