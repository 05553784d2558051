/*
 * Turns the JSON of effects, loudness and music into lists of notes with times in seconds, pitches
 * in hertz and levels as plain factors. Text is split into words, a word becomes one or more notes
 * through addTogether, and what can't be read ends up in the caller's list of problems. A piece is
 * read in the constructor of PieceReader, in an order that matters: the sections name the harmony
 * to read, the harmony names the chords, and the tracks need all three. Afterwards the notes are
 * moved out together with the length.
 */
#include "compiler/sound/Score.h"

#include <cmath>
#include <cstdlib>
#include <sstream>

#include "compiler/art/Choices.h"
#include "compiler/sound/Voices.h"
#include "engine/base/ReleasePool.h"
#include "framework/json/TDJson.h"

namespace pack {
namespace {

constexpr int kStepsPerBar = 8;            // quavers
constexpr std::size_t kLowestNoise = 100;  // hertz; smaller numbers are notes of a chord

// Empty parts are dropped, so double spaces do no harm and "a++b" gives "a" and "b".
std::vector<std::string> words(const std::string& text, char separator = ' ') {
    std::vector<std::string> result;
    std::istringstream stream(text);
    for (std::string word; std::getline(stream, word, separator);)
        if (!word.empty()) result.push_back(word);
    return result;
}

// "C#5", or a number of hertz for noises; 0 for anything else.
double frequencyOf(const std::string& note) {
    if (note.empty()) return 0;
    if (std::isdigit(static_cast<unsigned char>(note[0]))) return std::atof(note.c_str());
    // Counted from C, because the octave number changes there and not at A.
    constexpr int kSemitones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    if (note[0] < 'A' || note[0] > 'G') return 0;
    std::size_t at = 1;
    int semitone = kSemitones[note[0] - 'A'];
    if (note.size() > at && (note[at] == '#' || note[at] == 'b')) semitone += note[at++] == '#' ? 1 : -1;
    // Exactly one digit must end the name, so "C" and "C10" both give 0. The size is compared
    // first, which keeps note[at] within the text.
    if (note.size() != at + 1 || !std::isdigit(static_cast<unsigned char>(note[at]))) return 0;
    // A4 is the anchor at 440. For "C#5" the semitone is 1, so the exponent is (1 - 9) / 12 + 5 -
    // 4 = 0.333 and the result about 554 Hz.
    return 440 * std::exp2((semitone - 9) / 12.0 + (note[at] - '0') - 4);
}

double amplitude(double decibels) { return std::pow(10, decibels / 20); }

// The voice, loudness and place that all notes of a phrase or track share.
Note readVoice(Record& record, double length) {
    Note note;
    note.voice = record.text("voice");
    if (!isVoice(note.voice)) record.fail("there is no voice \"" + note.voice + "\"");
    // Seconds for effects and patterns; addMelody takes it as the part of the written steps that a
    // note is held.
    note.length = record.number("length", length);
    if (note.length <= 0) record.fail("\"length\" must be above 0");
    note.level = amplitude(record.number("level"));
    note.pan = record.number("pan");
    return note;
}

// Adds the notes of one word: one, or several joined by "+" that sound together.
void addTogether(Note note, const std::string& word, Record& record, std::vector<Note>& notes) {
    for (const std::string& name : words(word, '+')) {
        // Equal frequencies mean no glide; readEffects sets another end afterwards. The note is a
        // copy, so the caller's stays as it was.
        note.frequency = note.toFrequency = frequencyOf(name);
        // The voices divide by the frequency, so a 0 must not get into the list.
        if (note.frequency <= 0) record.fail("\"" + name + "\" is no note");
        else notes.push_back(note);
    }
}

engine::Ptr<tandrel2d::TDDictionary> parse(const std::string& json, const std::string& name,
                                           Problems& problems) {
    auto* root = tandrel2d::TDDictionary::create();
    const auto* parsed = tandrel2d::TDJson::parseJson(json);
    // The values go under `name`, the key by which the callers look them up. Without a JSON object
    // the root stays empty, and the callers can go on reading and find nothing.
    if (parsed && parsed->isDictionary()) root->set(parsed->dictionaryValue(), name);
    else problems.push_back(name + ": no sound JSON");
    return root;
}

// Reads the tracks of a piece, section by section.
class PieceReader {
public:
    explicit PieceReader(Record& record) : record_(record) {
        const double tempo = record.number("tempo", 90);
        // A beat lasts 60 / tempo seconds and a quaver half of that: a third of a second at tempo
        // 90.
        step_ = 30 / tempo;
        swing_ = record.number("swing", 0.5);
        order_ = words(record.text("order"));
        record.object("harmony", [&](Record& harmony) { harmony_ = readWords(harmony, order_); });
        // Several sections may use the same chord. merge keeps the entry that is already there,
        // which came from the same text.
        record.object("chords", [&](Record& chords) {
            for (const auto& [section, names] : harmony_) chords_.merge(readWords(chords, names));
        });
        record.list("tracks", [&](Record& track) { readTrack(track); });
    }

    // Call it once, since it moves the notes away. The length comes from the bars and not from the
    // last note: 12 bars at tempo 90 last 12 * 8 / 3 = 32 seconds, however long the notes ring.
    // The loudness is left for readPiece.
    Piece piece() {
        double bars = 0;
        for (const std::string& section : order_) bars += harmony_[section].size();
        return {std::move(notes_), bars * kStepsPerBar * step_};
    }

private:
    using Lists = std::map<std::string, std::vector<std::string>>;

    // Names that the record lacks get no entry, so that readTrack can tell a missing section from
    // an empty one.
    static Lists readWords(Record& record, const std::vector<std::string>& names) {
        Lists lists;
        for (const std::string& name : names)
            if (record.has(name)) lists[name] = words(record.text(name));
        return lists;
    }

    void readTrack(Record& track) {
        const Note voice = readVoice(track, 0.9);
        const std::vector<std::string> pattern = words(track.text("pattern"));
        Lists patterns, melodies;
        track.object("patterns", [&](Record& record) { patterns = readWords(record, order_); });
        track.object("melody", [&](Record& record) { melodies = readWords(record, order_); });
        double bar = 0;
        for (const std::string& section : order_) {
            if (melodies.contains(section)) addMelody(voice, melodies[section], bar, section, track);
            // A section's own pattern replaces the common one, even when it has no words: that is
            // how a track pauses for a section.
            const auto& steps = patterns.contains(section) ? patterns[section] : pattern;
            if (!steps.empty()) addPattern(voice, steps, bar, harmony_[section], track);
            // The bars count even where the track is silent, or its later sections would begin too
            // early.
            bar += harmony_[section].size();
        }
    }

    // Off-beats come a little late, and no two notes are quite alike.
    double timeOf(double bar, double step) const {
        // A swing of 0.5 is even; 0.6 delays steps 1, 3, 5 and 7 by 0.2 of a step. Steps between
        // the quavers, such as 1.5, are not moved.
        const double late = std::fmod(step, 2) == 1 ? 2 * swing_ - 1 : 0;
        return (bar * kStepsPerBar + step + late) * step_;
    }
    Note touched(Note note, double bar, double step) const {
        // Scrambles place and pan into a fraction from 0 to 1. It has to be repeatable and not
        // truly random, because the notes go into the recipe by which the build knows a sound.
        const double chance = std::sin((bar * 131 + step * 17 + note.pan * 7) * 12.9898) * 43758.5453;
        const double between = chance - std::floor(chance);
        note.at = timeOf(bar, step) + 0.008 * between;
        // Steps 0 and 4 are stressed, the others get 0.86 of the level, and chance adds up to a
        // tenth either way.
        note.level *= (std::fmod(step, 4) == 0 ? 1.0 : 0.86) * (0.9 + 0.2 * between);
        return note;
    }

    // "C5:3 - E5+G5": notes with their steps, 1 when left out; "-" is a rest, "|" only helps the eye.
    void addMelody(const Note& voice, const std::vector<std::string>& melody, double bar,
                   const std::string& section, Record& record) {
        double step = 0;
        for (const std::string& word : melody) {
            if (word == "|") continue;
            const std::size_t colon = word.find(':');
            const double steps = colon == std::string::npos ? 1 : std::atof(word.c_str() + colon + 1);
            const std::string names = word.substr(0, colon);
            if (names != "-") {
                Note note = touched(voice, bar, step);
                // At tempo 90 and a voice length of 0.9, "C5:3" is held for 3 * 0.333 * 0.9 = 0.9
                // seconds. The lower limit keeps very short notes audible.
                note.length = std::max(0.12, steps * step_ * voice.length);
                addTogether(note, names, record, notes_);
            }
            step += steps;
        }
        const double expected = static_cast<double>(harmony_[section].size()) * kStepsPerBar;
        // The comparison is exact, which suits whole steps, halves and quarters. Three steps of
        // 0.333 would not add up to 1.
        if (step != expected)
            record.fail("the melody of " + section + " has " + std::to_string(step) + " steps of " +
                        std::to_string(expected));
    }

    // "1 - 3+4": notes of the bar's chord by their number, one word a step, again for each bar. Noises have
    // hertz instead.
    void addPattern(const Note& voice, const std::vector<std::string>& pattern, double bar,
                    const std::vector<std::string>& harmony, Record& record) {
        for (std::size_t i = 0; i < harmony.size(); ++i)
            for (std::size_t step = 0; step < pattern.size(); ++step) {
                if (pattern[step] == "-") continue;
                const auto& chord = chords_[harmony[i]];
                // The pattern always fills the bar, whatever its number of words: word 3, counted
                // from 0, falls on quaver 1.5 of a pattern of 16 and on quaver 6 of a pattern of
                // 4.
                const double quavers = static_cast<double>(step * kStepsPerBar) / pattern.size();
                const Note note = touched(voice, bar + i, quavers);
                for (const std::string& number : words(pattern[step], '+')) {
                    // Text that is no number becomes 0 and is refused below. A negative number
                    // wraps to a huge index, takes the branch for noises and fails there, as
                    // frequencyOf knows no "-".
                    const auto index = static_cast<std::size_t>(std::atoi(number.c_str()));
                    if (index >= kLowestNoise) addTogether(note, number, record, notes_);
                    else if (index < 1 || index > chord.size())
                        record.fail("chord " + harmony[i] + " has no note " + number);
                    else addTogether(note, chord[index - 1], record, notes_);
                }
            }
    }

    Record& record_;
    double step_ = 0;
    double swing_ = 0.5;
    std::vector<std::string> order_;
    // The notes of a chord by its name.
    Lists chords_;
    // The chords of a section by its name, one for each bar, so the size of a list is also the
    // section's length.
    Lists harmony_;
    std::vector<Note> notes_;
};

}  // namespace

std::map<std::string, std::vector<Note>> readEffects(const std::string& json, Problems& problems) {
    std::map<std::string, std::vector<Note>> effects;
    const auto root = parse(json, "effects", problems);
    Record record(*root, "sounds", problems);
    record.named("effects", [&](const std::string& name, Record& phrase) {
        Note note = readVoice(phrase, 0.3);
        note.at = phrase.number("at");
        const double every = phrase.number("every");
        const double to = phrase.has("to") ? frequencyOf(phrase.text("to")) : 0;
        for (const std::string& word : words(phrase.text("notes"))) {
            // A word can add several notes or none, so the glide is set on whatever came after
            // this index.
            const std::size_t first = effects[name].size();
            addTogether(note, word, phrase, effects[name]);
            for (std::size_t i = first; to > 0 && i < effects[name].size(); ++i)
                effects[name][i].toFrequency = to;
            // Time moves on after a word that failed, too. There are no rests here: "-" is
            // reported as no note.
            note.at += every;
        }
    });
    return effects;
}

std::map<std::string, double> readLoudness(const std::string& json,
                                           const std::map<std::string, std::vector<Note>>& effects,
                                           Problems& problems) {
    std::map<std::string, double> levels;
    const auto root = parse(json, "loudness", problems);
    const auto* table = tandrel2d::valueCast<tandrel2d::TDDictionary>(root->at("loudness"));
    if (!table) return levels;
    Record record(*table, "loudness", problems);
    for (const auto& [pattern, value] : *table)
        for (const Choice& choice : expandChoices(pattern)) {
            if (!effects.contains(choice.name)) record.fail("there is no effect \"" + choice.name + "\"");
            // One pattern with braces gives its value to all the names it stands for, and it is
            // looked up as written. Effects without an entry stay out of the map.
            levels[choice.name] = record.number(pattern);
        }
    return levels;
}

Piece readPiece(const std::string& json, const std::string& name, Problems& problems) {
    Piece piece;
    const auto root = parse(json, name, problems);
    Record record(*root, "music", problems);
    record.object(name, [&](Record& values) {
        // Replaces the whole piece, so the loudness has to be set after it.
        piece = PieceReader(values).piece();
        piece.loudness = values.number("loudness");
    });
    return piece;
}

}  // namespace pack
