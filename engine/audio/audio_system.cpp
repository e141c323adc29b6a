/*
 * Runs sound in two turns. ReadDevices takes the mixer's reports, moves playing sources on and
 * frees ended voices; Sound drops sources that are over, picks the most audible, fills in _orders
 * and gives them to the mixer. Place i in _orders.voices belongs to _voices[i], which holds on to
 * the recording, stream and delays that the orders point to. Id 0 marks a free place. Without a
 * mixer, positions still move on by time, so sounds run out.
 */
#include "engine/audio/audio_system.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_filters.h"
#include "engine/audio/audio_listener.h"
#include "engine/core/time.h"

namespace engine {

static constexpr size_t MostAudible = 64;
static constexpr float Inaudible = 1e-4f;  // -80 decibels

static AudioSystem* current = nullptr;

static float FromDecibels(float level) {
    // Turns decibels into a factor: 0 gives 1 and -20 gives 0.1. Levels above 20 count as 20, a
    // factor of 10; Silence and less, or what is no number, gives 0.
    return level > AudioGroup::Silence ? std::pow(10.0f, std::min(level, 20.0f) / 20) : 0;
}

std::unique_ptr<System> MakeAudio(AudioOutput output) {
    return std::make_unique<AudioSystem>(output);
}

// Output to memory has a mixer but no loudspeakers, and its reader has no thread, as Sound does
// that work itself. For a device there are both, or neither when no loudspeakers are found.
AudioSystem::AudioSystem(AudioOutput output) : _output(output), _reader(/*hasThread*/ !output.memory && output.device) {
    current = this;
    if (_output.memory || _output.device) _mixer = std::make_unique<Mixer>();
    if (_output.memory || !_output.device) return;
    _loudspeakers = std::make_unique<Loudspeakers>(*_mixer);
    if (_loudspeakers->AreThere()) return;
    // The loudspeakers go first, as they were made with a reference to the mixer.
    _loudspeakers = nullptr;
    _mixer = nullptr;
}

AudioSystem::~AudioSystem() {
    current = nullptr;
}

void AudioSystem::Add(AudioSource& source) {
    // A source that was paused and played again within a frame is still in the list; the flag
    // keeps it from being entered twice.
    if (!current || source._isListed) return;
    source._isListed = true;
    current->_playing.push_back(source);
}

// Parts a source from its voice but doesn't free the place. The id stays, so Begin passes the
// place by until the mixer reports the end. A second call does nothing.
void AudioSystem::LetGo(AudioSource& source) {
    if (!current || source._voice < 0) return;
    const auto voice = static_cast<size_t>(source._voice);
    current->_orders.voices[voice].isLetGo = true;
    current->_voices[voice].source = nullptr;
    source._voice = -1;
}

// ---- time

void AudioSystem::ReadDevices() {
    // Sources that were restarted since the last Sound are left out below: reports on their old
    // voice would overwrite the new position.
    const bool hasNews = _mixer && _mixer->reports.Take();
    for (const Ref<AudioSource>& source : _playing)
        if (source && source->IsPlaying() && !source->_isRestarted) MoveOn(*source, hasNews);
    if (hasNews) FreeEndedVoices();
}

void AudioSystem::MoveOn(AudioSource& source, bool hasNews) {
    const double length = source._playing ? source._playing->GetRecording()->Seconds() : 0;
    // The game's own estimate, which stands when there is no voice or no news: 0.02 seconds at
    // speed 1.5 add 0.03 to the position.
    source._position += static_cast<double>(Time::UnscaledDelta() * source.Speed());
    bool isHeard = false, hasEnded = false;
    if (source._voice >= 0) {
        const auto place = static_cast<size_t>(source._voice);
        const VoiceReport& report = _mixer->reports.Newest().voices[place];
        // Places are used again, so the newest report may still be about the sound that was here
        // before. Only an equal id makes it this one's.
        isHeard = report.id == _orders.voices[place].id;
        // The mixer knows better where it is: its clock is another one, and went on while the game was busy.
        if (hasNews && isHeard) source._position = static_cast<double>(report.frame) / _voices[place].recording->Rate();
        hasEnded = isHeard && report.hasEnded;
    }
    if (source._position < length && !hasEnded) return;
    if (source.loop && length > 0 && !hasEnded) {
        // Keeps what went past the end: at 2.1 seconds in a clip of 2, the loop goes on at 0.1. A
        // clip of no length doesn't get here, so it ends even when it loops.
        source._position = std::fmod(source._position, length);
        return;
    }
    // Parted by hand and not with LetGo, which would tell the mixer to let the voice go early.
    // With _voice at -1, the LetGo in Stop does nothing.
    if (isHeard) {  // the last bit is still to come, and the filters' echoes
        _voices[static_cast<size_t>(source._voice)].source = nullptr;
        source._voice = -1;
    }
    source.Stop();
}

void AudioSystem::FreeEndedVoices() {
    for (size_t i = 0; i < VoiceCount; ++i) {
        const VoiceReport& report = _mixer->reports.Newest().voices[i];
        // The ids must agree here too, or the report on an earlier sound would free a voice that
        // has just begun.
        if (_orders.voices[i].id == 0 || report.id != _orders.voices[i].id || !report.hasEnded) continue;
        for (std::unique_ptr<Delays>& delays : _voices[i].delays)
            if (delays) _idleDelays.push_back(std::move(delays));
        // Otherwise the source would go on using a place that may soon be another's.
        if (_voices[i].source) _voices[i].source->_voice = -1;
        // Recording and stream are held until now, because the orders carry only plain pointers to
        // them.
        _voices[i] = {};
        _orders.voices[i] = {};
    }
}

// ---- orders

void AudioSystem::Sound() {
    // Paused and stopped sources leave the list here and not at once, so Pause and Stop may be
    // called while ReadDevices walks through it.
    std::erase_if(_playing, [](const Ref<AudioSource>& source) {
        const bool isOver = !source || !source->IsPlaying() || source->IsDying();
        if (isOver && source) {
            LetGo(*source);
            source->_isListed = false;
        }
        return isOver;
    });
    for (const Ref<AudioSource>& source : _playing)
        if (std::exchange(source->_isRestarted, false)) LetGo(*source);  // goes on with another voice
    if (!_mixer) return;

    _audible.clear();
    for (const Ref<AudioSource>& source : _playing) Hear(*source);
    if (_audible.size() > MostAudible) {
        // Brings the 64 highest ranks to the front without sorting them. Of 70 sounds, 6 lose
        // their voices but stay in _playing, so they move on in time and may be heard again later.
        std::nth_element(_audible.begin(), _audible.begin() + MostAudible, _audible.end(),
                         [](const Audible& a, const Audible& b) { return a.rank > b.rank; });
        for (size_t i = MostAudible; i < _audible.size(); ++i) LetGo(*_audible[i].source);
        _audible.resize(MostAudible);
    }
    for (const Audible& sound : _audible) Order(sound);
    OrderGroups();
    _mixer->orders.Give(_orders);

    if (_output.memory) {
        // Without a thread, what the voices need has to be read before they are rendered.
        _reader.Work();
        const size_t before = _output.memory->size();
        // At 48000 pairs a second, a frame of 1/60 second gets 800 pairs, which are 1600 floats.
        const auto count = static_cast<int>(std::lround(Time::UnscaledDelta() * MixRate));
        _output.memory->resize(before + static_cast<size_t>(2 * count));
        // The address is taken after the resize, which may have moved the memory.
        _mixer->Render(_output.memory->data() + before, count);
    } else {
        _loudspeakers->Check();
    }
}

void AudioSystem::Pause(bool paused) {
    if (_loudspeakers) _loudspeakers->Pause(paused);
}

void AudioSystem::Hear(AudioSource& source) {
    // A source at speed 0 counts as silent: it loses its voice but keeps its position.
    float gain = source.volume > 0 && source.Speed() > 0 ? std::min(source.volume, 1.0f) : 0;
    float side = 0;  // -1 left, 1 right
    if (source.isPositioned) {
        const AudioListener* const listener = AudioListener::Current();
        const Vec3 from = (listener ? listener->Position() : Zero), to = source.Owner().Position();
        const float distance = Distance(from, to);
        if (!(distance < source.maxDistance))  // also from a place that is no number
            gain = 0;
        else if (distance > source.minDistance)
            gain *= (source.maxDistance - distance) / (source.maxDistance - source.minDistance);
        // With a side distance of 12, a sound 6 to the right gives 0.5.
        side = Clamp((to.x - from.x) / (listener ? listener->sideDistance : AudioListener::SideDistance), -1.0f, 1.0f);
    }
    // The group's volume counts for the choice only. It is left out of left and right, since
    // OrderGroups gives it to the mixer separately.
    const float heard = gain * (source.group ? FromDecibels(source.group->Volume()) : 1);
    if (!(heard > Inaudible)) return LetGo(source);  // also what is no number

    // Equal power on the way from one side to the other; no ear is ever left without a part.
    const float angle = (0.8f * side + 1) * Pi / 4;
    // The root of 2 makes the middle as loud as a sound without a position: there both cosine and
    // sine are 0.707, and each ear gets 1 times the gain. Fully to the right the angle is 81
    // degrees, and the ears get about 0.22 and 1.40.
    const float centre = std::sqrt(2.0f) * gain;
    // A sound of 0.4 that has a voice ranks at 0.6 and so stays ahead of a new one at 0.5.
    const float rank = heard * (source._voice >= 0 ? 1.5f : 1);  // no changing back and forth among equals
    _audible.push_back({&source, source.isPositioned ? centre * std::cos(angle) : gain,
                        source.isPositioned ? centre * std::sin(angle) : gain, rank});
}

void AudioSystem::Begin(AudioSource& source) {
    size_t place = 0;
    while (place < VoiceCount && _orders.voices[place].id != 0) ++place;
    if (place == VoiceCount) return;  // all are still fading out: in the next frame

    Voice& voice = _voices[place];
    VoiceOrders& orders = _orders.voices[place];
    voice.source = &source;
    voice.recording = source._playing->GetRecording();
    // A fresh id for every start, by which reports on this sound are told from those on earlier
    // ones in the same place.
    orders.id = ++_lastId;
    orders.recording = voice.recording.get();
    // From seconds to frames: 1.5 at a rate of 44100 is frame 66150. A position past the end
    // becomes the last frame, and an empty recording starts at 0.
    orders.start = std::min(static_cast<int64_t>(source._position * voice.recording->Rate()),
                            std::max<int64_t>(voice.recording->Frames() - 1, 0));
    // Long recordings are streamed from the start position. Others are read whole, and only if
    // their samples aren't there yet.
    if (voice.recording->IsLong()) {
        voice.stream = std::make_shared<SoundStream>(voice.recording, orders.start);
        voice.stream->SetLoop(source.loop);
        orders.stream = voice.stream.get();
        _reader.KeepFilled(voice.stream);
    } else if (!voice.recording->Samples()) {
        _reader.Read(voice.recording);
    }
    source._voice = static_cast<int>(place);
}

void AudioSystem::Order(const Audible& sound) {
    AudioSource& source = *sound.source;
    if (source._voice < 0) Begin(source);
    // Begin may have found no free place. The source stays listed and tries again next frame.
    if (source._voice < 0) return;

    Voice& voice = _voices[static_cast<size_t>(source._voice)];
    VoiceOrders& orders = _orders.voices[static_cast<size_t>(source._voice)];
    orders.loop = source.loop;
    if (voice.stream) voice.stream->SetLoop(source.loop);
    orders.isMono = source.isPositioned;
    // Frames of the recording for each frame of the mix: one made at 44100 advances by about 0.92
    // at normal speed.
    orders.speed = source.Speed() * static_cast<float>(voice.recording->Rate()) / MixRate;
    orders.left = sound.left;
    orders.right = sound.right;
    orders.group = source.group ? source.group->_place : -1;

    // Gathered anew every frame, so a filter that was removed no longer counts.
    orders.filters = {};
    for (Component* const component : source.Owner().Components())
        if (const AudioFilter* const filter = Type::Cast<AudioFilter>(component)) filter->AddTo(orders.filters);
    if (!orders.filters.NeedDelays()) return;
    const int channels = orders.isMono ? 1 : voice.recording->Channels();
    for (size_t i = 0; i < static_cast<size_t>(channels); ++i) {
        // Delays stay with the voice until it ends, even if the filters that needed them are gone
        // before.
        if (voice.delays[i]) continue;
        if (_idleDelays.empty()) _idleDelays.push_back(std::make_unique<Delays>());
        voice.delays[i] = std::move(_idleDelays.back());
        _idleDelays.pop_back();
        // Used delays may still hold the echoes of another sound.
        voice.delays[i]->Clear();
        orders.delays[i] = voice.delays[i].get();
    }
}

// Goes through all groups every frame, so parameters set by name reach the mixer without further
// notice. Pitch is missing here because Speed has already put it into each source's orders.
void AudioSystem::OrderGroups() {
    for (size_t i = 0; i < GroupCount; ++i)
        if (const AudioGroup* const group = AudioGroup::At(i))
            _orders.groups[i] = {FromDecibels(group->Volume()), group->LowPass()};
}

}  // namespace engine
