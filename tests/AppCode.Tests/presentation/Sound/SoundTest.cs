using AppCode.Tests.lua;
using AppCode.Tests.resources;
using GameEngine.SoundNS;
using LuaInterface;

namespace AppCode.Tests.presentation.Sound;

/// <summary>Base of tests with a sound bank: a click of 0.1 s, and a looping theme of 0.5 s.</summary>
/// <remarks>The parameter "Rain" is the volume of the theme's second layer.</remarks>
public abstract class SoundTest : ResTest
{
    private protected const string Click = "event:/Click";
    private protected const string Theme = "event:/Theme";

    private protected ScriptTest.TextPackage Scripts { get; } = new() { ["AudioBankList.lua"] = "AudioBankList = { [0] = { 'Main' } }" };

    protected SoundTest()
    {
        LuaLoader.Packages.Add(Scripts);
        LuaScriptMgr.Instance.Start(null);
        Pack("Audio/Bank/Main.assetbundle", ("short.wav", Tone(0.1)), ("long.wav", Tone(0.5)), ("Main.json", """
            {
              "vcas": { "vca:/All": ["bus:/Music", "bus:/Clicks"] },
              "events": [
                // Content files may have comments and trailing commas.
                { "path": "event:/Hum", "loops": true, "layers": [{ "sounds": ["long"] }] },
                { "path": "snapshot:/Calm", "loops": true, "layers": [{ "sounds": ["long"] }] },
                { "path": "event:/Click", "bus": "bus:/Clicks", "isOneshot": true, "layers": [{ "sounds": ["short"] }] },
                {
                  "path": "event:/Theme", "bus": "bus:/Music", "loops": true, "fadeOut": 0.5, "minDistance": 1, "maxDistance": 10,
                  "layers": [{ "sounds": ["long"] }, { "sounds": ["short"], "parameter": "Rain" }]
                },
              ]
            }
            """));
    }

    private protected IReadOnlyList<SoundVoice> Voices => _game.Engine.Sound.Voices;

    public override void Dispose()
    {
        LuaScriptMgr.SafeDestroy();
        LuaLoader.Packages.Clear();
        base.Dispose();
    }

    /// <summary>Starts the manager and waits until its bank is loaded.</summary>
    private protected void InitAndWait()
    {
        SoundManager.Init();
        Until(() => SoundManager.Runtime!.FindEvent(Click)?.Info != null);
    }

    internal static byte[] Tone(double seconds)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var bytes = (int)(seconds * 8000);
        writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
        writer.Write(16);
        writer.Write(0x0001_0001);
        writer.Write(8000);
        writer.Write(8000);
        writer.Write(0x0008_0001);
        writer.Write("data"u8);
        writer.Write(bytes);
        for (var i = 0; i < bytes; i++)
            writer.Write((byte)(128 + i % 32));
        return stream.ToArray();
    }
}
