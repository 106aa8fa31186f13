#pragma once

#include <any>
#include <map>
#include <typeinfo>

#include "framework/app/Id.h"
#include "framework/core/Text.h"

namespace pelta {

// What a game can give the framework to know: where its events go, and by which numbers its objects are
// stored. The application holds one; this base knows nothing.
class CommonControl {
public:
    static constexpr StringView Class = u"pelta.CommonControl";
    static constexpr Id EVT_HIDDEN{1, Class, u"EVT_HIDDEN"}, EVT_SLEEP{2, Class, u"EVT_SLEEP"},
        EVT_BROWSER{3, Class, u"EVT_BROWSER"}, EVT_EXIT{4, Class, u"EVT_EXIT"},
        EVT_RESUME{5, Class, u"EVT_RESUME"};
    static Id RegistId() { return Id(++makeId_); } // for an event of the game's own

    using Parameters = std::map<String, std::any>;
    static void DoEvent(Id evtId, int32_t value, const Parameters& param = {});

    virtual ~CommonControl() = default;
    virtual void OnEvent(Id evtId, int32_t value, const Parameters& param) {}
    // Objects are std::shared_ptr; the type is what they point to. -1 and an empty value: an unknown one.
    virtual int32_t ToId(const std::any& object) { return -1; }
    virtual std::any FromId(int32_t id, const std::type_info& type) { return {}; }

private:
    static inline int32_t makeId_ = EVT_RESUME.Value;
};

} // namespace pelta
