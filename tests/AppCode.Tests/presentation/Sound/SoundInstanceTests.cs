using GameEngine.SoundNS;

namespace AppCode.Tests.presentation.Sound;

public sealed class SoundInstanceTests : SoundTest
{
    public SoundInstanceTests() => InitAndWait();

    [Theory]
    [InlineData(Click, 2)]
    [InlineData(Theme, 2)]
    public void Play_Twice_OverlapsOrRestarts_DependingOnEvent(string path, int voices)
    {
        var instance = new SoundInstance();
        instance.SetEvent(path);
        instance.Play();
        instance.Play();
        _game.RunFrames(2);

        Assert.Equal(voices, Voices.Count);
    }

    [Fact]
    public void Snapshot_PlaysOnce_AfterAnotherEvent()
    {
        var instance = new SoundInstance();
        foreach (var path in new[] { Click, "snapshot:/Calm" })
        {
            instance.SetEvent(path);
            instance.Play();
            instance.Play();
        }

        _game.RunFrames(20);
        Assert.Single(Voices);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void Stop_FadesOut_OnlyIfAllowed(bool allowsFadeout, bool isAudible)
    {
        var theme = SoundManager.Play(Theme)!;
        theme.AllowFadeout = allowsFadeout;
        _game.RunFrames(2);
        theme.Stop();
        Assert.False(theme.IsPlaying());

        _game.RunFrames(5);
        Assert.Equal(isAudible, Voices.Count > 0);
        _game.RunFrames(40);
        Assert.Empty(Voices);
    }

    [Fact]
    public void ManagedInstance_IgnoresPlay_UntilEventIsSet()
    {
        var theme = SoundManager.Play(Theme)!;
        theme.Play();
        Assert.Equal(2, Voices.Count);

        theme.SetEvent(Click);
        Assert.False(theme.IsPlaying());
        theme.Play();
        Assert.True(theme.IsPlaying());
    }

    [Fact]
    public void SetParameter_ChangesVolumeOfLayer()
    {
        var theme = SoundManager.Play(Theme)!;
        theme.SetParameter("Rain", 0.7f, true);
        theme.SetParameter("Rain", float.NaN, true);
        theme.SetParameter(null, 0.2f, true);

        Assert.Equal([1, 0.7f], Voices.Select(static voice => voice.FadeTargetVolume));
    }
}
