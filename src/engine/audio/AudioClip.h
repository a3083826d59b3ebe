// A sound from an OGG Vorbis file. Short ones are decoded whole; long ones, such as music, while they play.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class AudioClip {
public:
    static constexpr double LongestWhole = 15; // seconds

    // Throws with the file's name. Safe on any thread.
    static std::shared_ptr<AudioClip> Read(const std::string& path);

    // Made by code: samples of all channels in turn.
    AudioClip(std::string clipName, int channelCount, int sampleRate, std::vector<int16_t> pcm);

    const std::string& Name() const { return name; }
    int Channels() const { return channels; }
    int Rate() const { return rate; } // samples a second
    double Length() const { return double(frames) / rate; }
    bool IsStreamed() const { return !compressed.empty(); }
    const std::vector<int16_t>& Samples() const { return samples; } // none when it is streamed

private:
    friend class AudioStream;
    AudioClip() = default;

    std::string name;
    int channels = 1;
    int rate = 44100;
    int64_t frames = 0;
    std::vector<int16_t> samples;
    std::vector<char> compressed;
};

// Decodes a streamed clip piece by piece.
class AudioStream {
public:
    explicit AudioStream(std::shared_ptr<const AudioClip> streamed);
    ~AudioStream();

    void Seek(double seconds);
    size_t Read(std::vector<int16_t>& samples, bool isLooping); // fills it; fewer at the end

private:
    friend class AudioClip;
    struct Decoder;
    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<Decoder> decoder;
};
