#pragma once

#include <memory>
#include <vector>

#include "framework/text/Language.h"

namespace pelta {

class TextLayout;

// The layouts of texts that are drawn or measured in one call. What was used in this frame or the last one is
// never dropped; rather the cache grows, or a screen with many texts would lay them all out again in every
// frame.
class TextLayoutCache {
public:
    // All that a text's layout depends on.
    struct Look {
        float Width, Height; // of the box
        int32_t Color, LineSpace, Anchor;
        int32_t Font; // size code
        bool FontTexture;
        float ScreenScale;
        int32_t Texts = Language::Version();
        bool operator==(const Look&) const = default;
    };

    explicit TextLayoutCache(int32_t size) : entries_(size_t(size)) {}

    // The layout, or none. Whoever draws it holds it, because drawing can empty the cache.
    std::shared_ptr<TextLayout> Find(StringView text, const Look& look, int32_t frame);
    void Add(StringView text, const Look& look, std::shared_ptr<TextLayout> layout, int32_t frame);
    int32_t Size() const { return int32_t(entries_.size()); }

private:
    struct Entry {
        size_t Hash = 0;
        String Text;
        TextLayoutCache::Look Look{};
        int32_t LastAccess = 0;
        std::shared_ptr<TextLayout> Layout; // none: free
    };
    std::vector<Entry> entries_;
};

} // namespace pelta
