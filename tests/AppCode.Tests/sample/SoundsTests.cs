using GameEngine.SoundNS;

namespace AppCode.Tests.sample;

public sealed class SoundsTests : SampleTest
{
    /// <summary>Banks may be missing, and the player may have switched the sound off: the game goes on.</summary>
    [Fact]
    public void Sounds_SwitchedOffAndOn_IsKept_WithoutAnyBank()
    {
        Package["AudioBankList.lua"] = "AudioBankList = {}";
        Run("require('Game/Seasons').Load() Sounds = require 'UI/Sounds' Sounds.Start()");
        Assert.True(SoundManager.Open);

        Run("Sounds.SetOpen(false) Sounds.Start()");
        Assert.False(SoundManager.Open);

        Run("Sounds.SetOpen(true) require('Game/Seasons').Turn(3)");
        Assert.True(SoundManager.Open);
    }

    [Fact]
    public void Start_WhileThePlayerIsElsewhere_IsSilent()
    {
        Package["AudioBankList.lua"] = "AudioBankList = {}";
        Game.Window.IsFocused = false;
        Game.Frames();

        Run("require('Game/Seasons').Load() require('UI/Sounds').Start()");

        Assert.True(SoundManager.Runtime!.FindBus("bus:/")!.Node.IsMuted);
    }
}
