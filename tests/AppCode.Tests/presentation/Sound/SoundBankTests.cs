using GameEngine;
using GameEngine.SoundNS;
using Plugins.Common;

namespace AppCode.Tests.presentation.Sound;

public sealed class SoundBankTests : SoundTest
{
    private readonly Func<ISoundRuntime> _makeRuntime = SoundManager.s_createRuntime;
    private readonly FakeRuntime _runtime = new();

    public override void Dispose()
    {
        SoundManager.s_createRuntime = _makeRuntime;
        Driver.IS_MINI_PACK = false;
        base.Dispose();
    }

    [Fact]
    public void MissingBank_IsLogged_AndOthersLoad()
    {
        Scripts["AudioBankList.lua"] = "AudioBankList = { main = { 'Lost', 'Main' } }";
        InitAndWait();
        Until(() => HasLogged("The sound bank Lost"));
    }

    [Fact]
    public void Restart_LogsNoMissingEvents()
    {
        SoundManager.Init();
        SoundManager.PlayOneShot(Click);
        var runtime = SoundManager.Runtime!;
        SessionSingleton.EndAll(isRestart: true);

        // Once its bank is loaded, the runtime returns null for unknown events.
        var attempt = 0;
        Until(() => runtime.FindEvent($"event:/{attempt++}") == null);
        Assert.False(HasLogged("No sound bank"));
    }

    [Theory]
    [InlineData("""{ "sounds": ["shrot", "short"] }""", "event:/Horn lacks its sound shrot")]
    [InlineData("""{ "sounds": ["short"], "volumne": 0.5 }""", "The sound bank Main is invalid: events[0].layers[0].volumne: ")]
    [InlineData("""{ "sounds": null }""", "The sound bank Main is invalid: events[0].layers[0].sounds: null is not allowed")]
    public void MisspelledBankEntry_IsNamedInError(string layer, string error)
    {
        Pack("Audio/Bank/Main.assetbundle", ("short.wav", Tone(0.1)), ("Main.json", $$"""
            { "events": [{ "path": "event:/Horn", "layers": [{{layer}}] }] }
            """));
        SoundManager.Init();
        Until(() => HasLogged(error));
    }

    [Fact]
    public void FailedInit_IsLogged_AndCanBeRetried()
    {
        SoundManager.s_createRuntime = static () => throw new InvalidOperationException("no card");
        SoundManager.Init();
        Assert.True(HasLogged("no card"));
        Assert.Null(SoundManager.Play(Click));

        SoundManager.s_createRuntime = () => _runtime;
        SoundManager.Init();
        SoundManager.Init();
        Assert.Equal(["Main"], _runtime.Banks);
    }

    [Theory]
    [InlineData(false, "Main,Pack,Word", "Main,Pack,Word")]
    [InlineData(true, "Main", "Main,Pack")]
    public void DlcBanks_AreLoaded_OnceTheirPackIsInstalled(bool isMiniPack, string atStart, string withPack)
    {
        Driver.IS_MINI_PACK = isMiniPack;
        Scripts["AudioBankList.lua"] = "AudioBankList = { [0] = { 'Main' }, [3] = { 'Pack' }, word = { 'Word' } }";
        SoundManager.s_createRuntime = () => _runtime;
        SoundManager.LoadBanksInDLC(3);
        SoundManager.Init();
        Assert.Equal(atStart.Split(','), _runtime.Banks.Order());

        SoundManager.LoadBanksInDLC(3);
        SoundManager.LoadBanksInDLC(3);
        Assert.Equal(withPack.Split(','), _runtime.Banks.Order());
    }

    private sealed class FakeRuntime : ISoundRuntime
    {
        public List<string> Banks { get; } = [];

        public IReadOnlyList<SoundListener> Listeners => [];

        public SoundListener AddListener() => new();

        public void RemoveListener()
        {
        }

        public void LoadBank(string name) => Banks.Add(name);

        public SoundEvent? FindEvent(string? path) => null;

        public SoundBus? GetBus(string? path) => null;

        public SoundVca? GetVca(string? path) => null;

        public void StopBus(string? path)
        {
        }

        public void Dispose()
        {
        }
    }
}
