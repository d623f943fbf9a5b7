using GameEngine.SoundNS;

namespace AppCode.Tests.game;

/// <summary>The game also works without sound banks.</summary>
public sealed class SoundsTests : GameScriptTest
{
    public SoundsTests()
    {
        Package["AudioBankList.lua"] = "AudioBankList = {}";
        Run("require('Game/Seasons').Load() Sounds = require 'UI/Sounds'");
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
}
