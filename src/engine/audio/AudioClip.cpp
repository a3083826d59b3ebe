#include "engine/audio/AudioClip.h"

#include "engine/content/AssetFiles.h"
#include "engine/content/AssetType.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace {

const AssetLoader<AudioClip> loader({.name = "sound", .folders = {"sounds"}, .extensions = {".ogg"}},
                                    [](const AssetFile& file) { return AudioClip::Read(file.file); });

// The decoder reads from memory, so that nothing touches the disk while sounds play.
struct Memory {
    const std::vector<char>& bytes;
    size_t place = 0;
};

size_t ReadMemory(void* target, size_t size, size_t count, void* source)
{
    Memory& memory = *static_cast<Memory*>(source);
    const size_t length = std::min(size * count, memory.bytes.size() - memory.place);
    if (length > 0) // else either may be null
        std::memcpy(target, memory.bytes.data() + memory.place, length);
    memory.place += length;
    return size ? length / size : 0;
}

int SeekMemory(void* source, ogg_int64_t offset, int origin)
{
    Memory& memory = *static_cast<Memory*>(source);
    const int64_t from = origin == SEEK_SET   ? 0
                         : origin == SEEK_CUR ? int64_t(memory.place)
                                              : int64_t(memory.bytes.size());
    if (from + offset < 0 || from + offset > int64_t(memory.bytes.size()))
        return -1;
    memory.place = size_t(from + offset);
    return 0;
}

long TellMemory(void* source)
{
    return long(static_cast<Memory*>(source)->place);
}

}

struct AudioStream::Decoder {
    Memory memory;
    OggVorbis_File file{};

    explicit Decoder(const std::vector<char>& bytes) : memory{bytes}
    {
        const ov_callbacks callbacks{&ReadMemory, &SeekMemory, nullptr, &TellMemory};
        if (ov_open_callbacks(&memory, &file, nullptr, 0, callbacks) != 0)
            throw std::runtime_error("no OGG Vorbis sound");
    }
    ~Decoder() { ov_clear(&file); }

    // Fills the rest of the list; false at the end.
    bool ReadSome(int16_t* samples, size_t& count, size_t wanted)
    {
        int section = 0;
        const long length = ov_read(&file, reinterpret_cast<char*>(samples + count),
                                    int((wanted - count) * sizeof(int16_t)), 0, 2, 1, &section);
        if (length > 0)
            count += size_t(length) / sizeof(int16_t);
        return length > 0 || length == OV_HOLE;
    }
};

AudioClip::AudioClip(std::string clipName, int channelCount, int sampleRate, std::vector<int16_t> pcm)
    : name(std::move(clipName)), channels(channelCount), rate(sampleRate),
      frames(int64_t(pcm.size()) / channelCount), samples(std::move(pcm))
{
}

std::shared_ptr<AudioClip> AudioClip::Read(const std::string& path)
{
    const std::optional<std::string> file = AssetFiles::Read(path);
    if (!file)
        throw std::runtime_error(path + ": no such sound");
    std::shared_ptr<AudioClip> clip(new AudioClip);
    clip->name = std::filesystem::path(path).stem();
    clip->compressed.assign(file->begin(), file->end());
    try {
        AudioStream::Decoder decoder(clip->compressed);
        const vorbis_info* info = ov_info(&decoder.file, -1);
        clip->channels = info->channels;
        clip->rate = int(info->rate);
        clip->frames = ov_pcm_total(&decoder.file, -1);
        if (clip->channels < 1 || clip->channels > 2 || clip->rate < 8000 || clip->frames < 1)
            throw std::runtime_error("it needs one or two channels and at least a sample");
        if (clip->Length() > LongestWhole)
            return clip;
        size_t count = 0;
        clip->samples.resize(size_t(clip->frames * clip->channels));
        while (count < clip->samples.size() &&
               decoder.ReadSome(clip->samples.data(), count, clip->samples.size())) {
        }
        clip->samples.resize(count);
        clip->compressed = std::vector<char>(); // = {} would keep its memory
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
    return clip;
}

AudioStream::AudioStream(std::shared_ptr<const AudioClip> streamed)
    : clip(std::move(streamed)), decoder(std::make_unique<Decoder>(clip->compressed))
{
}

AudioStream::~AudioStream() = default;

void AudioStream::Seek(double seconds)
{
    ov_time_seek(&decoder->file, std::clamp(seconds, 0.0, clip->Length()));
}

size_t AudioStream::Read(std::vector<int16_t>& samples, bool isLooping)
{
    size_t count = 0;
    while (count < samples.size()) {
        if (decoder->ReadSome(samples.data(), count, samples.size()))
            continue;
        if (!isLooping || ov_pcm_seek(&decoder->file, 0) != 0)
            break;
    }
    return count;
}
