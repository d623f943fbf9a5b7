using System.Text.RegularExpressions;
using AppCode.Tests.presentation.Sound;
using GameEngine.SoundNS;

namespace AppCode.Tests.game;

public sealed class SoundsTests : PlayTest
{
    /// <summary>The interface's events play a tone. All other banks are missing.</summary>
    public SoundsTests()
    {
        var bank = File.ReadAllText(Repository.Find("game/Audio/Bank/Interface.assetbundle/Interface.json"));
        Package["AudioBankList.lua"] = "AudioBankList = { [0] = { 'Interface' } }";
        Pack("Audio/Bank/Interface",
            ("tone.wav", SoundTest.Tone(0.5)), ("Interface.json", Regex.Replace(bank, """(?<="sounds": )\[.*?\]""", """["tone"]""")));
        Run("Sounds = require 'UI/Sounds'");
    }

    private static bool IsMuted => SoundManager.Runtime!.GetBus("bus:/")!.Node.IsMuted;

    [Fact]
    public void SoundSetting_IsSaved()
    {
        Run("Sounds.Start()");
        Assert.False(IsMuted);

        Run("Sounds.SetEnabled(false) Sounds.Start()");
        Assert.True(IsMuted);

        Run("Sounds.SetEnabled(true) require('Game/Seasons').Select(3)");
        Assert.False(IsMuted);
    }

    /// <summary>The player may switch the sound on later.</summary>
    [Fact]
    public void ButtonsBoundWhileMuted_StillGetClickSound()
    {
        var button = new SceneObject("button");
        button.AddComponent<Button>();

        Run("Sounds.SetEnabled(false) Sounds.Start()");
        LuaScriptMgr.Instance.CallLuaFunction("Sounds.Bind", button);

        Assert.NotNull(button.GetComponent<SoundEmitter>());
    }

    [Fact]
    public void Start_IsMuted_WhileWindowIsUnfocused()
    {
        Game.Window.IsFocused = false;
        Game.RunFrames();

        Run("Sounds.Start()");

        Assert.True(IsMuted);
    }

    [Fact]
    public void SimultaneousReports_PlayOneMelody()
    {
        Load("HintView", "ArmyView");
        StartSound();

        Run("for i = 1, 2 do require('GridScene/MapArmies').reported('lost', require('Game/Armies')[i]) end");

        Assert.Equal(2, CountSounds());     // strings and flute
    }

    [Fact]
    public void EffectsSlider_PlaysSample_WhenReleased()
    {
        Load("SettingsView");
        StartSound();
        Open("SettingsView");
        Game.RunFramesUntil(() => CountSounds() == 0, speed: 8);

        var handle = PositionOf("effects/Bar/HandleArea/Handle");
        Game.Send(sink => sink.OnPointerMoved(handle), static sink => sink.OnPointerButtonChanged(0, true));
        Game.Send(sink => sink.OnPointerMoved(handle - new Vector2(40, 0)));
        Assert.Equal(0, CountSounds());

        Game.Send(static sink => sink.OnPointerButtonChanged(0, false));
        Assert.Equal(1, CountSounds());
        Assert.True(IsTrue("Sounds.Volume(Sounds.volumeGroups[2]) < 70"));
    }

    [Fact]
    public void EscapeKey_AndClickBesideWindow_SoundLikeItsCloseButton()
    {
        Load("SettingsView");
        StartSound();
        Run("Sounds.Bind(Platform.SceneObject.Find 'UIRoot/Canvas')");
        Action[] closeActions =
        [
            () => Click("Settings/Panel/Close"),
            () => Click(new Vector2(8, 8)),
            () => Game.Send(static sink => sink.OnKeyChanged(Key.Escape, true, false)),
        ];

        foreach (var close in closeActions)
        {
            Open("SettingsView");
            Game.RunFramesUntil(() => CountSounds() == 0, speed: 8);
            close();
            Assert.False(IsTrue("SettingsView.isOpen"));
            Assert.Equal(1, CountSounds());
        }
    }

    private void StartSound()
    {
        Run("Sounds.Start()");
        Game.RunFramesUntil(static () => SoundManager.Runtime!.FindEvent("event:/Interface/Click")?.Info != null);
    }

    private int CountSounds() => Game.Engine.Sound.Voices.Count;
}
