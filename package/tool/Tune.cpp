#include "package/tool/Tune.h"

#include <sndfile.h>

#include <cmath>
#include <map>
#include <numbers>

namespace package {
namespace {

struct Voice {
    std::string wave = "square";
    double volume = 0.5;
    double decay = 0.3; // seconds until a note has faded to a third
    double slide = 0;   // semitones a second
    double at = 0;      // seconds
};

// Softens a jump at the start of a turn, "step" being the turn's part that a sample takes: sharp ones would
// sound at wrong pitches too.
double Soften(double turn, double step) {
    double before = (turn - 1) / step, after = turn / step;
    return after < 1 ? -(1 - after) * (1 - after) : before > -1 ? (1 + before) * (1 + before) : 0;
}

double Wave(const std::string& shape, double phase, double step, uint32_t& noise) {
    double turn = phase - std::floor(phase);
    if (shape == "square" || shape == "pulse") {
        double width = shape == "square" ? 0.5 : 0.25;
        double high = turn < width ? 1 : 0, sinceFall = turn - width + (turn < width ? 1 : 0);
        return 1.2 * (high - width + (Soften(turn, step) - Soften(sinceFall, step)) / 2);
    }
    if (shape == "triangle") {
        return 1 - 4 * std::abs(turn - 0.5);
    }
    if (shape == "sine") {
        return std::sin(2 * std::numbers::pi * turn);
    }
    noise = noise * 1664525 + 1013904223;
    return double(noise >> 8) / (1 << 23) - 1;
}

// "a4" is 440 Hz; "c#5", "eb3".
double Frequency(const Line& line, const std::string& name) {
    static const std::map<char, int> Steps = {{'c', -9}, {'d', -7}, {'e', -5}, {'f', -4},
                                              {'g', -2}, {'a', 0},  {'b', 2}};
    auto step = Steps.find(name[0]);
    size_t octave = name.find_first_of("0123456789");
    if (step == Steps.end() || octave == name.npos || octave + 1 != name.size()) {
        line.Fail("a note is written like c4, f#5 or eb3, not \"" + name + "\"");
    }
    int semitones = step->second + (name[octave] - '4') * 12;
    for (char sign : name.substr(1, octave - 1)) {
        semitones += sign == '#' ? 1 : -1;
    }
    return 440 * std::pow(2, semitones / 12.0);
}

void Sound(std::vector<float>& out, const Voice& voice, double frequency, double seconds) {
    size_t first = size_t(voice.at * TuneRate), count = size_t(seconds * TuneRate);
    if (out.size() < first + count) {
        out.resize(first + count);
    }
    uint32_t noise = 1;
    double phase = 0;
    for (size_t i = 0; i < count; i++) {
        double time = double(i) / TuneRate;
        double step = frequency * std::pow(2, voice.slide * time / 12) / TuneRate;
        phase += step;
        // Two milliseconds in and ten out, or every note would click.
        double edge = std::min({1.0, time / 0.002, (seconds - time) / 0.01});
        out[first + i] +=
            float(Wave(voice.wave, phase, step, noise) * voice.volume * std::exp(-time / voice.decay) * edge);
    }
}

// A note or a rest with its beats after a colon: c4:1 e4:0.5 -:1
void PlayNote(std::vector<float>& out, Voice& voice, double beat, const Line& line, const std::string& word) {
    size_t colon = word.find(':');
    double beats = colon == word.npos ? 1 : std::atof(word.c_str() + colon + 1);
    std::string name = word.substr(0, colon);
    if (beats <= 0 || beats > 64) {
        line.Fail("a note lasts from 0 to 64 beats: " + word);
    }
    if (name != "-") {
        Sound(out, voice, Frequency(line, name), beats * beat);
    }
    voice.at += beats * beat;
}

} // namespace

std::vector<float> PlayTune(const std::vector<Line>& lines) {
    std::vector<float> out;
    double beat = 0.5;
    Voice voice;
    for (const Line& line : lines) {
        const std::string& what = line.words[0];
        if (what == "tempo") {
            beat = 60.0 / line.Number(1, "beats in a minute", 20, 1000);
        } else if (what == "voice") {
            // Every voice begins at the start of the tune.
            voice = Voice{line.Word(1, "square, pulse, triangle, sine or noise")};
            voice.volume = line.Number(2, "the volume", 0, 100) / 100.0;
            voice.decay = line.Number(3, "the decay in milliseconds", 1, 10000) / 1000.0;
            voice.slide = line.words.size() > 4 ? line.Number(4, "the slide in semitones a second") : 0;
        } else {
            // Notes, perhaps to be played several times.
            bool repeated = what == "times";
            for (int left = repeated ? line.Number(1, "how many times", 1, 1000) : 1; left > 0; left--) {
                for (size_t i = repeated ? 2 : 0; i < line.words.size(); i++) {
                    PlayNote(out, voice, beat, line, line.words[i]);
                }
            }
            out.resize(std::max(out.size(), size_t(voice.at * TuneRate)));
        }
    }
    for (float& sample : out) {
        sample = std::tanh(sample);
    }
    return out;
}

void WriteOgg(const std::filesystem::path& file, const std::vector<float>& samples) {
    std::filesystem::create_directories(file.parent_path());
    SF_INFO info{};
    info.samplerate = TuneRate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
    sf_count_t written = 0;
    // The encoder keeps a whole block on the stack, so it gets the sound in pieces.
    for (size_t at = 0; out && at < samples.size(); at += 4096) {
        written +=
            sf_write_float(out, samples.data() + at, sf_count_t(std::min<size_t>(4096, samples.size() - at)));
    }
    if (!out || sf_close(out) != 0 || written != sf_count_t(samples.size())) {
        throw SourceError(file.string() + ": can't be written");
    }
}

} // namespace package
