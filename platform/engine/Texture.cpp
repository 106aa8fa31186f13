/*
 * Decodes picture files, keeps their pixels in memory and on the graphics card, and makes textures
 * that are drawn into. A file's header is measured and weighed against the file's length before
 * the picture is decoded, flipped to begin with its bottom row and reduced to the chosen format.
 * Writing pixels changes only the copy in memory and widens a range of rows, which Apply uploads.
 * OpenGL is called directly here, so Renderer::Flush comes before changes that waiting draws must
 * not see, and Renderer::Forget follows calls that bind a framebuffer.
 */
#include "platform/engine/Texture.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_image.h>
#include <png.h>

#include "platform/engine/Error.h"
#include "platform/engine/Gif.h"
#include "platform/engine/Renderer.h"

namespace platform {
namespace {

// A channel as a format of so many bits keeps it.
uint8_t Reduce(uint8_t value, int bits) {
    int highest = (1 << bits) - 1;
    // Rounds to the nearest level that the bits allow, then spreads the levels over 0 to 255
    // again. With 4 bits, 100 gives (1500 + 127) / 255 = 6, and 6 * 255 / 15 = 102.
    return uint8_t((value * highest + 127) / 255 * 255 / highest);
}

// What a texture of the format gives back for a pixel that was written to it.
Color32 Stored(Color32 c, TextureFormat format) {
    switch (format) {
    case TextureFormat::ARGB4444:
        return {Reduce(c.r, 4), Reduce(c.g, 4), Reduce(c.b, 4), Reduce(c.a, 4)};
    case TextureFormat::RGB565:
        return {Reduce(c.r, 5), Reduce(c.g, 6), Reduce(c.b, 5), 255};
    case TextureFormat::RGB24:
        return {c.r, c.g, c.b, 255};
    case TextureFormat::ARGB32:
        break;
    }
    return c;
}

// Only render textures are kept in a smaller format on the card. Texture2D uploads RGBA8 for each
// format, as Stored has already reduced its pixels.
GLenum TargetFormat(TextureFormat format) {
    return format == TextureFormat::ARGB4444 ? GL_RGBA4
           : format == TextureFormat::RGB565 ? GL_RGB565
                                             : GL_RGBA8;
}

bool IsPossible(int width, int height) {
    return width > 0 && height > 0 && width <= Texture::MaxSize() && height <= Texture::MaxSize();
}

void DeleteTexture(uint32_t handle) {
    if (handle != 0) {
        // The closure holds a copy of the number, because the object that owned it may be gone
        // when the closure runs.
        Renderer::Release([handle] { glDeleteTextures(1, &handle); });
    }
}

// What was drawn before keeps the old value.
void SetParameters(uint32_t handle, std::initializer_list<GLenum> parameters, GLint value) {
    Renderer::Flush();
    glBindTexture(GL_TEXTURE_2D, handle);
    for (GLenum parameter : parameters) {
        glTexParameteri(GL_TEXTURE_2D, parameter, value);
    }
}

// Reads the highest byte first: 01 2C gives 300. Bytes past the end count as 0.
uint32_t Big(std::span<const uint8_t> bytes, size_t at, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count; i++) {
        value = value << 8 | (at + size_t(i) < bytes.size() ? bytes[at + size_t(i)] : 0);
    }
    return value;
}

// Walks a JPEG's segments to the one that describes the frame. It comes before the pixels.
PictureSize MeasureJpeg(std::span<const uint8_t> file) {
    // Starts behind the two bytes of the mark. Nine bytes are needed from a frame's segment:
    // marker 2, length 2, precision 1, height 2 and width 2.
    for (size_t at = 2; at + 9 <= file.size();) {
        if (file[at] != 0xFF) {
            return {};
        }
        uint8_t marker = file[at + 1];
        // An FF may be repeated as filling before a marker.
        if (marker == 0xFF) {
            at++;
            continue;
        }
        // C4, C8 and CC lie among the frame markers, but hold tables or are reserved.
        bool frame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (frame) {
            return {int(Big(file, at + 7, 2)), int(Big(file, at + 5, 2))};
        }
        if (marker == 0xDA) {
            return {};
        }
        // The length counts its own two bytes but not the marker's: a segment at 2 with length 16
        // leads to 20. The lower limit steps over the field even where it says 0.
        at += 2 + std::max<size_t>(2, Big(file, at + 2, 2));
    }
    return {};
}

bool Begins(std::span<const uint8_t> file, std::string_view mark) {
    return file.size() >= mark.size() && std::memcmp(file.data(), mark.data(), mark.size()) == 0;
}
bool IsPng(std::span<const uint8_t> file) {
    return Begins(file, "\x89PNG\r\n\x1A\n") && file.size() >= 24;
}
bool IsGif(std::span<const uint8_t> file) {
    return Begins(file, "GIF8") && file.size() >= 10;
}

// Whether so small a file can hold so many pixels. The best that a byte can do is a PNG's: 8,256 of one
// colour.
bool CanFill(std::span<const uint8_t> file, int width, int height) {
    constexpr int64_t MostPerByte = 10000;
    // A file of 100 bytes may announce up to 1,000,000 pixels, such as 1000 x 1000. IsPossible
    // also turns away the 0 x 0 that MeasurePicture gives for unknown data.
    return IsPossible(width, height) && int64_t(width) * height <= int64_t(file.size()) * MostPerByte;
}

// SDL_image doesn't tell libpng that a file has ended, and libpng would read its last bytes for ever.
bool IsWholePng(std::span<const uint8_t> file) {
    constexpr size_t Frame = 12; // a part's length, name and checksum
    // The length leaves out the 12 bytes around a part's data: a first part with 13 bytes of data
    // leads from 8 to 33.
    for (size_t at = 8; at + Frame <= file.size(); at += Frame + Big(file, at, 4)) {
        if (Begins(file.subspan(at + 4), "IEND")) {
            return true;
        }
    }
    return false;
}

// A JPEG goes over its whole area in each scan. About ten are usual; thousands would hold up the game for
// minutes.
bool HasFewScans(std::span<const uint8_t> file) {
    constexpr int Most = 100;
    int scans = 0;
    for (size_t at = 1; at < file.size(); at++) {
        // Within compressed pixels an FF that is data is followed by 00, so FF DA there does start
        // a scan. Such pairs in other segments are counted too.
        scans += file[at - 1] == 0xFF && file[at] == 0xDA;
    }
    return scans <= Most;
}

// The upper row comes first.
std::vector<Color32> DecodePngOrJpeg(std::span<const uint8_t> file) {
    std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> stream(SDL_RWFromConstMem(file.data(), int(file.size())),
                                                           SDL_RWclose);
    // By their names: left to itself, SDL_image finds drawings and other kinds of pictures in a damaged file.
    std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> read(
        IsPng(file) ? IMG_LoadPNG_RW(stream.get()) : IMG_LoadJPG_RW(stream.get()), SDL_FreeSurface);
    std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(nullptr, SDL_FreeSurface);
    if (read && read->format->format == SDL_PIXELFORMAT_RGBA32) {
        surface = std::move(read); // nearly all pictures: the others are copied once more
    } else if (read) {
        // RGBA32 names the order of the bytes in memory, whatever the machine's byte order. It has
        // to match Color32, because whole rows are cast to that below.
        surface.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    }
    if (!surface) {
        throw Error(std::string("The picture is damaged: ") + SDL_GetError());
    }
    std::vector<Color32> pixels;
    pixels.reserve(size_t(surface->w) * size_t(surface->h));
    // A surface's rows may be padded. The pitch is their distance in bytes, so each row is copied
    // by itself.
    for (int row = 0; row < surface->h; row++) {
        auto* from = reinterpret_cast<const Color32*>(static_cast<const uint8_t*>(surface->pixels) +
                                                      row * surface->pitch);
        pixels.insert(pixels.end(), from, from + surface->w);
    }
    return pixels;
}

} // namespace

PictureSize MeasurePicture(std::span<const uint8_t> file) {
    if (IsPng(file)) {
        // The mask drops the top bit, which would make the int negative.
        return {int(Big(file, 16, 4) & INT32_MAX), int(Big(file, 20, 4) & INT32_MAX)};
    }
    if (IsGif(file)) {
        return {file[6] | file[7] << 8, file[8] | file[9] << 8};
    }
    return Begins(file, "\xFF\xD8") ? MeasureJpeg(file) : PictureSize();
}

Texture::Texture(int width, int height, TextureFormat format)
    : width_(width), height_(height), format_(format) {}

Texture::~Texture() {
    DeleteTexture(handle_);
}

int Texture::MaxSize() {
    static int size = 0;
    // The card can be asked only once the renderer is open. Until then 4096 is answered but not
    // kept, so that a later call still finds the real limit.
    if (size == 0 && Renderer::IsOpen()) {
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    }
    return size == 0 ? 4096 : size;
}

void Texture::SetFilter(TextureFilter filter) {
    // An unchanged filter costs neither a flush nor a call. No mipmap filter is set, so Bilinear
    // and Trilinear both become GL_LINEAR.
    if (std::exchange(filter_, filter) != filter) {
        SetParameters(handle_, {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER},
                      filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR);
    }
}

void Texture::SetWrap(TextureWrap wrap) {
    if (std::exchange(wrap_, wrap) != wrap) {
        SetParameters(handle_, {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T},
                      wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    }
}

Texture2D::~Texture2D() = default;

void Texture2D::Allocate(int width, int height) {
    // Comes before anything changes, so a refused size leaves a texture that is being resized as
    // it was.
    if (!IsPossible(width, height)) {
        throw Error("A texture can't be " + std::to_string(width) + " x " + std::to_string(height) +
                    " pixels.");
    }
    Take(width, height, std::vector<Color32>(size_t(width) * size_t(height)));
}

// Expects width * height pixels, the bottom row first and already reduced to the format.
void Texture2D::Take(int width, int height, std::vector<Color32> pixels) {
    pixels_ = std::move(pixels);
    DeleteTexture(handle_);
    width_ = width;
    height_ = height;
    handle_ = Renderer::MakeTexture(width, height, GL_RGBA8);
    // The new handle knows nothing of the settings chosen earlier. The fields go back to the
    // defaults first, or SetFilter and SetWrap would see no difference and not tell the card.
    TextureFilter filter = std::exchange(filter_, TextureFilter::Point);
    TextureWrap wrap = std::exchange(wrap_, TextureWrap::Clamp);
    SetFilter(filter);
    SetWrap(wrap);
    Touch(0, height - 1);
    Apply();
}

std::shared_ptr<Texture2D> Texture2D::Create(int width, int height, TextureFormat format) {
    std::shared_ptr<Texture2D> texture(new Texture2D(format));
    texture->Allocate(width, height);
    return texture;
}

std::shared_ptr<Texture2D> Texture2D::Decode(std::span<const uint8_t> file, TextureFormat format) {
    // The header is looked at first: what it announces is allocated before the first pixel proves it.
    auto [width, height] = MeasurePicture(file);
    bool fair = IsPng(file) ? IsWholePng(file) : IsGif(file) || HasFewScans(file);
    if (!fair || !CanFill(file, width, height)) {
        throw Error("No picture that can be shown: " + std::to_string(width) + " x " +
                    std::to_string(height));
    }
    std::vector<Color32> pixels = IsGif(file) ? DecodeGif(file) : DecodePngOrJpeg(file);
    // The flipping below and the upload in Apply both count on exactly this many pixels.
    if (pixels.size() != size_t(width) * size_t(height)) {
        throw Error("The picture has another size than it says.");
    }
    // A texture begins with its lowest row.
    for (auto upper = pixels.begin(), lower = pixels.end() - width; upper < lower;
         upper += width, lower -= width) {
        // The two rows move towards each other until they meet: of three rows, 0 and 2 change
        // places and 1 stays.
        std::swap_ranges(upper, upper + width, lower);
    }
    if (format != TextureFormat::ARGB32) {
        for (Color32& pixel : pixels) {
            pixel = Stored(pixel, format);
        }
    }
    std::shared_ptr<Texture2D> texture(new Texture2D(format));
    texture->Take(width, height, std::move(pixels));
    return texture;
}

size_t Texture2D::Check(int x, int y, int width, int height) const {
    // Subtracting avoids an overflow of x + width. In a texture 100 wide, x = 90 takes a block of
    // 10 but not of 11. An empty block passes, even at the far edge.
    if (x < 0 || y < 0 || width < 0 || height < 0 || x > width_ - width || y > height_ - height) {
        throw Error("The block lies outside the texture.");
    }
    return size_t(y) * size_t(width_) + size_t(x);
}

Color32 Texture2D::GetPixel(int x, int y) const {
    return pixels_[Check(x, y, 1, 1)];
}

void Texture2D::SetPixel(int x, int y, Color32 color) {
    // Kept as the format would keep it, so GetPixel may return a slightly different colour than
    // was set.
    pixels_[Check(x, y, 1, 1)] = Stored(color, format_);
    Touch(y, y);
}

Color Texture2D::GetPixelBilinear(float u, float v) const {
    // A pixel's centre lies half a pixel from its edge. With a width of 4, u = 0.5 gives x = 1.5,
    // an even mix of pixels 1 and 2, and u = 0 gives -0.5, which reaches for pixel -1.
    float x = u * float(width_) - 0.5f, y = v * float(height_) - 0.5f;
    float left = std::floor(x), bottom = std::floor(y);
    auto place = [this](float at, int size) {
        // Far outside, a float no longer fits an int.
        int i = int(std::clamp(at, -1e6f, 1e6f));
        // -1 % 4 is -1 in C++, so the size is added before the second remainder, which gives 3.
        // Clamp makes it 0.
        return wrap_ == TextureWrap::Repeat ? ((i % size) + size) % size : std::clamp(i, 0, size - 1);
    };
    auto pixel = [&](float px, float py) { return ToColor(GetPixel(place(px, width_), place(py, height_))); };
    auto mix = [](const Color& a, const Color& b, float t) {
        return Color{a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t,
                     a.a + (b.a - a.a) * t};
    };
    // Mixes along the lower and the upper row, then between the two. The texture's own filter
    // plays no part.
    return mix(mix(pixel(left, bottom), pixel(left + 1, bottom), x - left),
               mix(pixel(left, bottom + 1), pixel(left + 1, bottom + 1), x - left), y - bottom);
}

void Texture2D::GetPixels(int x, int y, int width, int height, std::span<Color32> out) const {
    size_t from = Check(x, y, width, height);
    if (out.size() < size_t(width) * size_t(height)) {
        throw Error("The block is larger than the room for it.");
    }
    for (int row = 0; row < height; row++) {
        std::copy_n(pixels_.begin() + ptrdiff_t(from + size_t(row) * size_t(width_)), width,
                    out.begin() + row * width);
    }
}

void Texture2D::SetPixels(int x, int y, int width, int height, std::span<const Color32> pixels) {
    size_t to = Check(x, y, width, height);
    if (pixels.size() < size_t(width) * size_t(height)) {
        throw Error("The block is larger than what was given for it.");
    }
    for (int row = 0; row < height; row++) {
        std::transform(pixels.begin() + row * width, pixels.begin() + (row + 1) * width,
                       pixels_.begin() + ptrdiff_t(to + size_t(row) * size_t(width_)),
                       [this](Color32 c) { return Stored(c, format_); });
    }
    Touch(y, y + height - 1);
}

void Texture2D::Touch(int firstRow, int lastRow) {
    // A last row below the first means that nothing waits. Otherwise one range covers all changes:
    // after rows 2 and 90, Apply sends the 89 rows from 2 to 90.
    bool none = lastTouched_ < firstTouched_;
    firstTouched_ = none ? firstRow : std::min(firstTouched_, firstRow);
    lastTouched_ = none ? lastRow : std::max(lastTouched_, lastRow);
}

void Texture2D::Apply() {
    if (lastTouched_ < firstTouched_) {
        return;
    }
    // What was drawn with the old pixels keeps them.
    Renderer::Flush();
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstTouched_, width_, lastTouched_ - firstTouched_ + 1, GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels_.data() + size_t(firstTouched_) * size_t(width_));
    firstTouched_ = 0;
    lastTouched_ = -1;
}

void Texture2D::Resize(int width, int height) {
    // Format, filter and wrap stay, but the handle is replaced, so one fetched earlier must not be
    // used any more.
    Allocate(width, height);
}

std::vector<uint8_t> Texture2D::EncodePng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width_);
    image.height = png_uint_32(height_);
    image.format = PNG_FORMAT_RGBA;
    // A negative stride, because the bottom row comes first.
    std::vector<uint8_t> out(PNG_IMAGE_PNG_SIZE_MAX(image));
    // The buffer has the largest size that the PNG could need. libpng puts the real length into
    // size, and the buffer is cut to it.
    png_alloc_size_t size = out.size();
    // Even with a negative stride, libpng wants the start of the memory and finds the top row
    // itself.
    if (!png_image_write_to_memory(&image, out.data(), &size, 0, pixels_.data(), -width_ * 4, nullptr)) {
        throw Error(std::string("The picture can't be encoded: ") + image.message);
    }
    out.resize(size);
    return out;
}

RenderTexture::RenderTexture(int width, int height, int depthBits, TextureFormat format)
    : Texture(width, height, format) {
    if (!IsPossible(width, height)) {
        throw Error("A render texture can't be " + std::to_string(width) + " x " + std::to_string(height) +
                    " pixels.");
    }
    Renderer::Flush();
    handle_ = Renderer::MakeTexture(width, height, TargetFormat(format));
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle_, 0);
    if (depthBits > 0) {
        glGenRenderbuffers(1, &depth_);
        glBindRenderbuffer(GL_RENDERBUFFER, depth_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    }
    bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    // New storage has no defined content, so it is cleared to transparent. The scissor and the
    // masks would limit glClear and are opened first.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    // Done before the throw, so that the renderer's notion of the state is dropped after a failure
    // too.
    Renderer::Forget();
    if (!complete) {
        throw Error("The graphics card can't draw into a texture of this kind.");
    }
}

RenderTexture::~RenderTexture() {
    // Copies the names, since the object itself is going. OpenGL ignores a depth name of 0, and
    // the colour texture is left to the base class's destructor.
    Renderer::Release([framebuffer = framebuffer_, depth = depth_] {
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteRenderbuffers(1, &depth);
        Renderer::Forget();
    });
}

std::shared_ptr<RenderTexture> RenderTexture::Create(int width, int height, int depthBits,
                                                     TextureFormat format) {
    return std::shared_ptr<RenderTexture>(new RenderTexture(width, height, depthBits, format));
}

std::shared_ptr<RenderTexture> RenderTexture::Temporary(int width, int height) {
    constexpr size_t Kept = 8;
    static std::vector<std::shared_ptr<RenderTexture>> pool;
    // A texture that only the pool holds is free.
    auto free = std::find_if(pool.begin(), pool.end(), [&](const auto& texture) {
        return texture.use_count() == 1 && texture->Width() == width && texture->Height() == height;
    });
    if (free != pool.end()) {
        // A reused texture isn't cleared, and it keeps the filter and wrap that its last user set.
        return *free;
    }
    if (pool.size() >= Kept) {
        // Only free textures go. Those in use stay, so the pool can grow beyond this number.
        std::erase_if(pool, [](const auto& texture) { return texture.use_count() == 1; });
    }
    pool.push_back(Create(width, height, 0, TextureFormat::ARGB32));
    pool.back()->SetFilter(TextureFilter::Bilinear); // effects shrink and enlarge
    return pool.back();
}

void RenderTexture::GetPixels(int x, int y, int width, int height, std::span<Color32> out) const {
    if (x < 0 || y < 0 || width < 0 || height < 0 || x > width_ - width || y > height_ - height ||
        out.size() < size_t(width) * size_t(height)) {
        throw Error("The block lies outside the texture or is larger than the room for it.");
    }
    // Waiting draws must land before the pixels are read. The rows come bottom first, as in
    // Texture2D, with colours still multiplied by their alpha.
    Renderer::Flush();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, out.data());
    Renderer::Forget();
}

} // namespace platform
