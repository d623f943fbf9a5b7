using GameEngine.SoundNS;

namespace AppCode.Tests.game;

public sealed class SettingsViewTests : PlayTest
{
    [Fact]
    public void LanguageChange_UpdatesAllTextsImmediately()
    {
        Load("MinimapView", "PlaceView", "SettingsView");
        OpenMap();
        Open("SettingsView");
        Run("UIManager.Open(PlaceView, 'Vorhal', 'map.owner.1')");
        Assert.Equal(("Settings", "Back", "Vorhal"), Texts());

        Click("Language/中文");

        Assert.Equal(("设置", "返回", "沃哈尔"), Texts());

        static (string, string, string) Texts() => (
            TextOf("Ribbon/Text"), TextOf("Name-Back/Text"), SceneObject.Find("Letters")!.GetComponent<WorldText>()!.Content);
    }

    /// <summary>A double click counts once.</summary>
    [Fact]
    public void SoundSwitch_TogglesAllSounds()
    {
        Package["AudioBankList.lua"] = "AudioBankList = {}";
        Run("Sounds = require 'UI/Sounds' Sounds.SetEnabled(false) Sounds.Start()");
        Load("SettingsView");
        Open("SettingsView");

        Click("Sound/Box");
        Assert.False(IsMuted());
        Click("Sound/Box");
        Assert.False(IsMuted());

        Game.RunFrames(64);
        Click("Sound/Box");
        Assert.True(IsMuted());

        static bool IsMuted() => SoundManager.Runtime!.GetBus("bus:/")!.Node.IsMuted;
    }

    [Fact]
    public void LeaveButton_QuitsGame_AfterConfirmation()
    {
        Load("SettingsView", "QuestionView");
        Open("SettingsView");

        Click("Leave");
        Game.RunFrames(64);
        Assert.False(Game.Engine.IsQuitting);

        Click("Panel/Yes");
        Assert.True(Game.Engine.IsQuitting);
    }
}
