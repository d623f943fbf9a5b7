using GameEngine;
using GameEngine.SoundNS;

namespace AppCode.Tests.presentation.Sound;

public sealed class SoundManagerTests : SoundTest
{
    [Fact]
    public void Play_WaitsForBank_WhenCalledBeforeLoading()
    {
        SoundManager.Init();
        var theme = SoundManager.Play(Theme)!;
        Assert.True(theme.IsPlaying());
        Assert.Empty(Voices);

        Until(() => Voices.Count == 2);
        Assert.Null(SoundManager.Play("event:/Nothing"));
        Assert.Null(SoundManager.Play(null));
    }

    [Fact]
    public void SoundBeforeInit_IsLoggedOnce()
    {
        SoundManager.Init();
        SessionSingleton.EndAll(isRestart: true);
        SoundManager.PlayOneShot(Click);
        SoundManager.PlayAttached(new SceneObject("bell"), Click);
        Assert.Single(_game.Messages, static message => message.Text == $"The sound {Click} is not played: call SoundManager.Init first.");
    }

    [Fact]
    public void UnknownEvent_IsLoggedOnce_WhenSoundIsOn()
    {
        SoundManager.Init();
        var unknown = SoundManager.Play("event:/Clik")!;
        Assert.False(HasLogged("No sound bank"));
        InitAndWait();
        Assert.False(unknown.IsPlaying());
        SoundManager.PlayOneShot("event:/Clik");
        SoundManager.SetOpen(false);
        SoundManager.PlayOneShot("event:/Thme");
        SoundManager.SetOpen(true);
        SoundManager.PlayOneShot("");
        Assert.Single(_game.Messages, static message => message.Text.StartsWith("No sound bank"));

        SoundManager.PlayOneShot("event:/Thme");
        SoundManager.PlayOneShot("event:/Thme", Vector3.One);
        Assert.Equal(2, _game.Messages.Count(static message => message.Text.StartsWith("No sound bank")));
    }

    [Fact]
    public void SetOpenFalse_StopsAllSounds_AndTheyDoNotResume()
    {
        InitAndWait();
        SoundManager.PlayOneShot(Click);
        var theme = SoundManager.Play(Theme)!;
        SoundManager.SetOpen(false);
        Assert.False(theme.IsPlaying());
        _game.RunFrames(3);
        Assert.Empty(Voices);
        Assert.Null(SoundManager.Play(Theme));

        SoundManager.SetOpen(true);
        _game.RunFrames(3);
        Assert.Empty(Voices);
        Assert.False(theme.IsPlaying());
    }

    [Fact]
    public void BusAndVcaVolumes_AreMultiplied()
    {
        // Volumes can be set before their bank is loaded.
        SoundManager.Init();
        SoundManager.SetVCAVolume("vca:/All", 0.5f);
        SoundManager.SetBusVolume("bus:/Music", 0.5f);
        SoundManager.SetBusVolume(null, 0);
        SoundManager.SetVCAVolume(null, 0);
        InitAndWait();
        SoundManager.PlayOneShot(Click);
        SoundManager.Play(Theme);

        Assert.Equal([0.5f, 0.25f, 0.25f], Voices.Select(static voice => voice.Node!.Volume));
        SoundManager.SetVCAVolume("vca:/All", 1);
        Assert.Equal([1, 0.5f, 0.5f], Voices.Select(static voice => voice.Node!.Volume));
    }

    [Fact]
    public void PausedEvents_ResumeLater()
    {
        InitAndWait();
        SoundManager.PlayOneShot(Click);
        SoundManager.PauseAllEvents(true);
        _game.RunFrames(20);
        Assert.Single(Voices);

        SoundManager.PauseAllEvents(false);
        _game.RunFrames(20);
        Assert.Empty(Voices);
    }

    [Fact]
    public void StopBus_DoesNotStopOtherBuses()
    {
        InitAndWait();
        SoundManager.PlayOneShot(Click);
        SoundManager.Play(Theme);
        SoundManager.StopBus("bus:/Music");
        _game.RunFrames(2);

        Assert.Single(Voices);
    }

    [Fact]
    public void AttachedEvent_FollowsObject_UntilStoppedOrDisabled()
    {
        InitAndWait();
        var cart = new SceneObject("cart");
        foreach (var end in new Action[] { () => SoundManager.StopAttached(cart), () => cart.SetActive(false) })
        {
            SoundManager.PlayAttached(cart, Theme);
            cart.Transform.Position += new Vector3(5, 0, 0);
            _game.RunFrames();
            Assert.All(Voices, voice => Assert.Equal(cart.Transform.Position, voice.Position));

            end();
            _game.RunFrames(40);
            Assert.Empty(Voices);
        }
    }

    [Fact]
    public void AttachedEvent_IsNotPlayed_WhenObjectIsDestroyedBefore()
    {
        SoundManager.Init();
        var cart = new SceneObject("cart");
        SoundManager.PlayOneShotAttached(Theme, cart);
        cart.DestroyNow();
        InitAndWait();
        SoundManager.PlayOneShotAttached(Theme, cart);
        Assert.Empty(Voices);
    }

    /// <summary>Objects that were never active don't notify their components when they are destroyed.</summary>
    [Fact]
    public void AttachedLoop_EndsWithObject_EvenIfNeverActive()
    {
        InitAndWait();
        var (cart, hidden) = (new SceneObject("cart"), new SceneObject("hidden"));
        hidden.SetActive(false);
        SoundManager.PlayOneShotAttached(Theme, cart);
        SoundManager.PlayAttached(hidden, Theme);
        SoundManager.PlayOneShotAttached("event:/Hum", cart);
        Assert.Equal(5, Voices.Count);

        cart.DestroyNow();
        hidden.DestroyNow();
        _game.RunFrames(2);
        Assert.Empty(Voices);
    }

    [Fact]
    public void ListenerCount_IsOne_AndTwoInMiniBattle()
    {
        Assert.Equal((0, 0), (SoundManager.GetListenerCount(), SoundManager.AddListener()));
        InitAndWait();
        Assert.Equal(1, SoundManager.AddListener());
        SoundManager.RemoveListener();
        SoundManager.RemoveListener();
        SoundManager.OpenMiniBattleListener(true);
        SoundManager.OpenMiniBattleListener(true);
        Assert.Equal(2, SoundManager.GetListenerCount());

        SoundManager.OpenMiniBattleListener(false);
        SoundManager.SetListenerPosition(0, Vector3.One, Vector3.UnitZ, Vector3.UnitY);
        SoundManager.SetListenerPosition(7, Vector3.Zero, Vector3.UnitZ, Vector3.UnitY);
        Assert.Equal((1, Vector3.One), (SoundManager.GetListenerCount(), SoundManager.GetListenerPosition()));

        SoundManager.OpenMiniBattleListener(true);
        SessionSingleton.EndAll(isRestart: true);
        Assert.Single(_game.Engine.Sound.Listeners);
    }
}
