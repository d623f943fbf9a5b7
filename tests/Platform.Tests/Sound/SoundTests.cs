using System.Buffers.Binary;
using System.IO.Pipes;

namespace Platform.Tests.Sound;

public sealed class SoundTests : IDisposable
{
    private const int Rate = SoundMixer.SampleRate;

    /// <summary>
    /// The WAV format code of extended headers, which store the actual format further back. Many programs write them for more than 16 bits.
    /// </summary>
    private const short Extended = -2;

    private readonly TestGame _game = new();

    private SoundSystem Sound => _game.Engine.Sound;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Voice_EndsWithItsClip_UnlessLooping()
    {
        var once = Sound.Play(new SoundVoice(Tone(0.25)));
        var loop = Sound.Play(new SoundVoice(Tone(0.25)) { Loops = true });
        var fast = Sound.Play(new SoundVoice(Tone(0.25)) { Pitch = 2 });
        _game.RunFrames(12);
        Assert.Equal((true, true, false), (once.IsPlaying, loop.IsPlaying, fast.IsPlaying));

        _game.RunFrames(12);
        Assert.Equal((false, true), (once.IsPlaying, loop.IsPlaying));

        loop.Stop();
        _game.RunFrames(2);
        Assert.Empty(Sound.Voices);
    }

    [Theory]
    [InlineData(0, 0, 3, 2)]
    [InlineData(0.5, 16, 0.4, 20)]
    public void SecondStop_NeverDelaysEnd(float first, int framesBetween, float second, int framesLeft)
    {
        var voice = Sound.Play(new SoundVoice(Tone(1)) { Loops = true });
        _game.RunFrames(2);
        voice.Stop(first);
        _game.RunFrames(framesBetween);
        voice.Stop(second);
        _game.RunFrames(framesLeft);
        Assert.Empty(Sound.Voices);
    }

    [Fact]
    public void MixerNode_PausesAndStopsItsVoices()
    {
        var music = Sound.Master.AddChild();
        var voice = Sound.Play(new SoundVoice(Tone(0.1)) { Node = music.AddChild() });
        var other = Sound.Play(new SoundVoice(Tone(0.1)));
        music.IsPaused = true;
        _game.RunFrames(20);
        Assert.Equal((true, false), (voice.IsPlaying, other.IsPlaying));

        music.Stop();
        _game.RunFrames(2);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void InvalidClip_IsLoggedOnce_AndEnds()
    {
        var voice = Sound.Play(new SoundVoice(new AudioClip([1, 2, 3]) { Name = "noise" }));

        Assert.False(voice.IsPlaying);
        Assert.Contains("noise", Assert.Single(_game.Messages).Text);
    }

    [Theory]
    [InlineData(1, 8)]
    [InlineData(1, 16)]
    [InlineData(1, 24)]
    [InlineData(1, 32)]
    [InlineData(3, 32)]
    [InlineData(Extended, 24)]
    public void WavFormats_ProduceSameSound(short kind, short bits)
    {
        var mixer = Mixer(new SoundVoice(Tone(0.1, bits, kind)));

        Assert.Equal(0.5f, Mix(mixer, 4).Max(), 0.01f);
    }

    [Fact]
    public void OggFile_IsDecodedWhileItPlays_AndLoops()
    {
        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Sound", "tone.ogg"));
        var mixer = Mixer(new SoundVoice(new AudioClip(bytes)) { Loops = true });

        // The clip lasts half a second, so it plays twice. Its tone has 440 Hz.
        var samples = Mix(mixer, Rate / SoundMixer.FramesPerBlock);

        Assert.Equal(0.5f, samples.Max(), 0.05f);
        Assert.Equal(440, CountWaves(samples), 4.0);
    }

    [Fact]
    public void LongClip_IsStreamedFromDisk_EvenAfterBundleIsClosed()
    {
        var path = Path.Combine(_game.Engine.Folders.Persistent, "music");
        var tone = Tone(15).ReadBytes();
        File.WriteAllBytes(path, TestBundle.Pack("music", ("short.txt", "text"), ("tone.wav", tone)));
        var before = GC.GetAllocatedBytesForCurrentThread();
        var bundle = Bundle.Open(path)!;
        var mixer = Mixer(new SoundVoice(bundle.Load<AudioClip>("tone")!) { Loops = true });
        bundle.Close(destroyAssets: false);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, tone.Length / 2);

        var samples = Mix(mixer, Rate * 2 / SoundMixer.FramesPerBlock);

        Assert.Equal(0.5f, samples.Max(), 0.01f);
        Assert.Equal(400, CountWaves(samples), 4.0);

        var file = File.ReadAllBytes(path);
        var deleted = Bundle.Open(path)!;
        File.Delete(path);
        Assert.Equal(tone, deleted.Load<AudioClip>("tone")!.ReadBytes());

        file[file.Length / 2]++;
        File.WriteAllBytes(path, file);
        Assert.Null(Bundle.Open(path)!.Load("tone"));
        Assert.Contains("tone.wav", Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void LongClip_IsReadAheadOnAnotherThread()
    {
        var (bytes, readEnd, mixing) = (Tone(3).ReadBytes(), 0, Environment.CurrentManagedThreadId);
        var samples = new WaveDecoder(Read, bytes.Length);
        using var prefetcher = new SoundPrefetcher();
        prefetcher.Add(samples);

        // Half a second has as many bytes as a full second has frames.
        for (var end = Rate; end < bytes.Length; end += Rate)
        {
            Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref readEnd) >= end, 20_000));
            samples.Read(new float[Rate / 2]);
        }

        int Read(int offset, Span<byte> into)
        {
            var count = Math.Min(into.Length, bytes.Length - offset);
            bytes.AsSpan(offset, count).CopyTo(into);
            if (Environment.CurrentManagedThreadId != mixing)
                readEnd = Math.Max(readEnd, offset + count);
            return count;
        }
    }

    [Fact]
    public void VolumeChanges_DoNotClick()
    {
        var voice = new SoundVoice(Tone(1)) { Loops = true };
        var mixer = Mixer(voice);
        Mix(mixer, 3);
        voice.Volume = 0;
        var samples = Mix(mixer, 2);
        voice.Volume = 1;
        samples = [.. samples, .. Mix(mixer, 2)];
        Sound.Master.IsMuted = true;
        samples = [.. samples, .. Mix(mixer, 2)];
        Assert.Equal(0, samples[^1]);
        Sound.Master.IsMuted = false;
        samples = [.. samples, .. Mix(mixer, 2)];
        voice.Stop();
        samples = [.. samples, .. Mix(mixer, 2)];

        var steps = samples.Zip(samples.Skip(1), static (a, b) => Math.Abs(a - b));
        Assert.InRange(steps.Max(), 0.001f, 0.5f * MathF.Tau * 200 / Rate * 1.1f);
        Assert.Equal(0, samples[^1]);
    }

    [Fact]
    public void FadeIn_Continues_WhenVolumeChanges()
    {
        var voice = new SoundVoice(Tone(2)) { FadeInSeconds = 1 };
        var mixer = Mixer(voice);
        Mix(mixer, Rate / 4 / SoundMixer.FramesPerBlock);
        voice.FadeTo(0.8f, 0);

        Assert.Equal(0.5f * 0.8f * 0.25f, Mix(mixer, 4).Max(), 0.02f);
        Mix(mixer, Rate / SoundMixer.FramesPerBlock);
        Assert.Equal(0.5f * 0.8f, Mix(mixer, 4).Max(), 0.02f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    public void NonFiniteValues_AreIgnored(float value)
    {
        var voice = new SoundVoice(Tone(1)) { Position = new Vector3(value, 0, 0) };
        var mixer = Mixer(voice);
        voice.UpdateGains(Sound.Listeners);
        voice.Volume = voice.Pitch = Sound.Master.Volume = value;
        voice.FadeTo(value, 0);
        Assert.Equal(0.5f, Mix(mixer, 8).Max(), 0.01f);

        voice.Stop();
        Mix(mixer, 2);
        Assert.True(mixer.IsIdle);
    }

    [Fact]
    public void LoudMix_IsLimited()
    {
        var mixer = new SoundMixer();
        for (var i = 0; i < 8; i++)
            mixer.Add(MakePlayingVoice(new SoundVoice(Tone(1))));

        Assert.InRange(Mix(mixer, 8).Max(), 0.95f, 1);
    }

    [Theory]
    [InlineData(5, 200, 1, 1)]
    [InlineData(-50, 200, 1, 0)]
    [InlineData(300, 200, 0, 0)]
    [InlineData(300, 0, 1, 1)]
    [InlineData(995, 200, 1, 1)]
    public void PositionalSound_UsesNearestListener(float x, float farDistance, float left, float right)
    {
        // The second listener is far away.
        Sound.AddListener().Position = new Vector3(1000, 0, 0);
        var voice = Sound.Play(
            new SoundVoice(Tone(1)) { Position = new Vector3(x, 0, 0), FullVolumeDistance = 20, SilenceDistance = farDistance });

        Assert.Equal((left, right), (MathF.Round(voice.LeftGain * 0.95f), MathF.Round(voice.RightGain * 0.9f)));
    }

    [Fact]
    public void FileOutput_WritesMixedSound()
    {
        var path = Path.Combine(_game.Engine.Folders.Persistent, "out.wav");
        using (var output = SoundOutput.CreateFile(File.Create(path)))
        {
            var sound = new SoundSystem(output);
            sound.Play(new SoundVoice(Tone(0.5)));
            sound.Step(new FrameTime(1, 1, 1, 1));
        }

        var bytes = File.ReadAllBytes(path);
        Assert.Equal(bytes.Length - 44, BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(40)));
        var mixer = Mixer(new SoundVoice(new AudioClip(bytes)));
        Assert.Equal(0.5f, Mix(mixer, 10).Max(), 0.01f);
    }

    [Fact]
    public void FileOutput_WritesToAPipe()
    {
        using var pipe = new AnonymousPipeServerStream(PipeDirection.Out);
        using var reader = new AnonymousPipeClientStream(PipeDirection.In, pipe.ClientSafePipeHandle);
        using (var output = SoundOutput.CreateFile(pipe))
        {
            var sound = new SoundSystem(output);
            sound.Play(new SoundVoice(Tone(0.1)));
            sound.Step(new FrameTime(0.1f, 0.1f, 1, 1));
        }

        using var written = new MemoryStream();
        reader.CopyTo(written);
        var mixer = Mixer(new SoundVoice(new AudioClip(written.ToArray())));
        Assert.Equal(0.5f, Mix(mixer, 10).Max(), 0.01f);
    }

    [Fact]
    public void StalledDevice_LetsSoundsContinueSilently_UntilItRecovers()
    {
        SoundMixer device = null!;
        using var output = new DeviceOutput(mixer =>
        {
            device = mixer;
            return Stream.Null;
        });
        var sound = new SoundSystem(output);

        Assert.True(Lasts(isTaken: true));
        Assert.False(Lasts(isTaken: false));
        Assert.True(Lasts(isTaken: true));

        // After a pause of several minutes, the missed sound isn't mixed.
        var voice = sound.Play(new SoundVoice(Tone(1.5)));
        sound.Step(new FrameTime(600, 600, 1, 1));
        Assert.True(voice.IsPlaying);

        // Simulates a second in which the device plays a third of a second, or nothing.
        bool Lasts(bool isTaken)
        {
            var voice = sound.Play(new SoundVoice(Tone(0.5)));
            for (var i = 0; i < 60; i++)
            {
                if (isTaken)
                    Mix(device, 1);
                sound.Step(new FrameTime(1 / 60f, 1 / 60f, 1, 1));
            }

            return voice.IsPlaying;
        }
    }

    /// <summary>A tone of 200 Hz at half volume, with one channel.</summary>
    private static AudioClip Tone(double seconds, short bits = 16, short kind = 1)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var frames = (int)(seconds * Rate);
        writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
        writer.Write(kind == Extended ? 40 : 16);
        writer.Write(kind);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * bits / 8);
        writer.Write((short)(bits / 8));
        writer.Write(bits);
        if (kind == Extended)
            writer.Write([.. new byte[8], 1, .. new byte[15]]);
        writer.Write("data"u8);
        writer.Write(frames * bits / 8);
        for (var i = 0; i < frames; i++)
        {
            var value = Math.Sin(i * Math.Tau * 200 / Rate) / 2;
            if (kind == 3)
                writer.Write((float)value);
            else if (bits == 8)
                writer.Write((byte)(128 + value * 127));
            else
                writer.Write(BitConverter.GetBytes((int)(value * int.MaxValue))[(4 - bits / 8)..]);
        }

        return new AudioClip(stream.ToArray());
    }

    private PlayingVoice MakePlayingVoice(SoundVoice voice)
    {
        voice.OutputNode = Sound.Master;
        return new PlayingVoice(voice, SoundDecoder.Open(voice.Clip));
    }

    private SoundMixer Mixer(SoundVoice voice)
    {
        var mixer = new SoundMixer();
        mixer.Add(MakePlayingVoice(voice));
        return mixer;
    }

    /// <summary>Mixes some blocks, and returns the left channel.</summary>
    private static float[] Mix(SoundMixer mixer, int blocks)
    {
        var samples = new List<float>();
        var block = new float[SoundMixer.FramesPerBlock * 2];
        for (var i = 0; i < blocks; i++)
        {
            mixer.Mix(block);
            samples.AddRange(block.Where(static (_, index) => index % 2 == 0));
        }

        return [.. samples];
    }

    private static int CountWaves(float[] samples) => samples.Zip(samples.Skip(1)).Count(static pair => pair.First < 0 && pair.Second >= 0);
}
