using System.Runtime.InteropServices;

namespace ContentBuilder.Tests;

// Synthesized sounds.
public sealed partial class BuildTests
{
    /// <summary>The end of a loop leads into its start. Other sounds start and end in silence.</summary>
    [Theory]
    [InlineData("""{ "sound": "Wood", "seconds": 0.1, "loudness": -30 }""", false)]
    [InlineData("""{ "sound": "Wind", "seconds": 2, "loops": true, "loudness": -30 }""", true)]
    [InlineData("""{ "sound": "Melody", "notes": "0.1 D3, 0.9 A3", "seconds": 1, "loops": true, "reverb": 0.5, "loudness": -30 }""", true)]
    public void Build_Sound_HasRequestedLoudness_WithoutClicks(string sound, bool loops)
    {
        Write("Audio/Sound.assetbundle/Sound.sound", sound);
        Assert.Equal((0, ""), Build());
        using var game = new TestGame();
        var bytes = Open("Audio/Sound").Load<AudioClip>("Sound.wav")!.ReadBytes();

        // After the header, samples of the left and the right channel alternate.
        var samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(44)).ToArray()
            .Where(static (_, i) => i % 2 == 0).Select(static value => value / 32768.0).ToArray();
        var maxStep = samples.Zip(samples.Skip(1), static (a, b) => Math.Abs(a - b)).Max();
        Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, loops ? maxStep : 0.002);
        Assert.InRange(10 * Math.Log10(samples.Average(static value => value * value)), -36, -27);
        Assert.True(Engine.Current.Sound.Play(new SoundVoice(new AudioClip(bytes))).IsPlaying);
    }

    [Theory]
    [InlineData("a.txt", "", ": a sound bank needs a file B.json")]
    [InlineData("B.json", """{ "events": [{ "path": "event:/A", "layers": [], "loop": true }] }""", "/B.json: events[0].loop: The JSON property 'loop' could not be mapped")]
    [InlineData("B.json", """{ "events": [{ "path": "event:/A", "layers": [{ "sounds": ["b"] }] }] }""", "/B.json: event:/A: there is no sound b")]
    [InlineData("B.json", """{ "events": [{ "path": "event:/A", "bus": "Music", "layers": [] }] }""", "/B.json: \"Music\" must start with bus:/")]
    [InlineData("B.json", """{ "vcas": { "vca:/X": null } }""", "/B.json: vcas.vca:/X: null is not allowed\n")]
    public void Build_LogsErrorsInSoundBanks(string file, string content, string error)
    {
        Write("Audio/Bank/B.assetbundle/" + file, content);
        Assert.StartsWith($"{Game}/Audio/Bank/B.assetbundle{error}", Build().Errors);
    }
}
