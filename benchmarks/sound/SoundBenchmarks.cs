/*
 * Measures how much of a core the mixer needs, and how long a sound takes to get to the audio
 * device. The mixing tests call a SoundMixer directly and need no device: MeasureCpuShare compares
 * the time for a block with the time that the block plays. The latency test runs a whole
 * SoundSystem on a real device.
 */
using System.Diagnostics;

namespace Bench.Sound;

/// <summary>CPU time for mixing, as a percentage of one core, and the latency of the audio device.</summary>
internal static class SoundBenchmarks
{
    private const int VoiceCount = 64;

    /// <summary>The timeout in milliseconds for opening an audio device.</summary>
    private const int Timeout = 3000;

    /// <summary>
    /// The playing time of one block. A mixer that takes longer than this cannot keep up.
    /// </summary>
    private const double BlockNanoseconds = 1e9 * SoundMixer.FramesPerBlock / SoundMixer.SampleRate;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var tone = CreateNoise(channels: 1);
        var music = CreateNoise(channels: 2);
        // Every eighth voice is stereo, and the pitches differ, from 0.8 to 1.43, so that voices
        // are not all mixed at the same rate.
        var voices = CreateMixer(Enumerable.Range(0, VoiceCount).Select(i => new SoundVoice(i % 8 == 0 ? music : tone)
        {
            Loops = true,
            Volume = 0.01f,
            Pitch = 0.8f + i * 0.01f,
        }));
        Measure.ReportAtMost($"mix {VoiceCount} voices", MeasureCpuShare(voices), "%", 4);

        var path = Path.Combine(AppContext.BaseDirectory, "sound", "tone.ogg");
        var stream = new AudioClip(File.ReadAllBytes(path));
        Measure.ReportAtMost("mix an Ogg stream", MeasureCpuShare(CreateMixer([new SoundVoice(stream) { Loops = true }])), "%", 2);
        // A clip of one frame is over as soon as it is mixed, so the end of playing marks the
        // moment to measure.
        MeasureLatency(CreateNoise(channels: 1, frames: 1));
    }

    /// <summary>The latency from a call until the sound is queued in the audio device. Skipped without a device.</summary>
    private static void MeasureLatency(AudioClip clip)
    {
        using var output = SoundOutput.OpenDevice();
        var sound = new SoundSystem(output);
        var first = sound.Play(new SoundVoice(clip));
        // If the first sound does not end in time, there is no working device. The loop below can
        // then wait without a timeout, since this sound has got through.
        if (!SpinWait.SpinUntil(() => !first.IsPlaying, Timeout))
            return;

        // The query is lazy: Max runs it once, and each sound starts after the one before has
        // ended.
        var delays = Enumerable.Range(0, 50).Select(_ =>
        {
            var start = Stopwatch.GetTimestamp();
            var voice = sound.Play(new SoundVoice(clip));
            SpinWait.SpinUntil(() => !voice.IsPlaying);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
        Measure.ReportAtMost("longest latency until a sound is in the audio device", delays.Max(), "ms", 30);
    }

    private static double MeasureCpuShare(SoundMixer mixer)
    {
        // Two floats per frame, for left and right.
        var block = new float[SoundMixer.FramesPerBlock * 2];
        return Measure.Nanoseconds(() => mixer.Mix(block), 200) / BlockNanoseconds * 100;
    }

    private static SoundMixer CreateMixer(IEnumerable<SoundVoice> voices)
    {
        var mixer = new SoundMixer();
        foreach (var voice in voices)
        {
            voice.OutputNode = Engine.Current.Sound.Master;
            mixer.Add(new PlayingVoice(voice, SoundDecoder.Open(voice.Clip)));
        }

        return mixer;
    }

    /// <summary>
    /// Writes a WAV file with 16-bit noise into memory, one second long by default. The fixed seed
    /// makes the samples the same in each run.
    /// </summary>
    private static AudioClip CreateNoise(int channels, int frames = SoundMixer.SampleRate)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var bytes = new byte[frames * 2 * channels];
        new Random(1).NextBytes(bytes);
        // The u8 literals are written as bare bytes. A string would get a length prefix, which
        // would break the header.
        writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
        writer.Write(16);
        // The casts set the field size, since the writer uses as many bytes as the type has: two
        // for a short, four for an int.
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(SoundMixer.SampleRate);
        writer.Write(bytes.Length);
        writer.Write((short)(2 * channels));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes.Length);
        writer.Write(bytes);
        return new AudioClip(stream.ToArray());
    }
}
