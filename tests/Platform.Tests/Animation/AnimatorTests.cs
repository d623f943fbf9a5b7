namespace Platform.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void InactiveAnimator_HasNoState_AndResetsOnActivation()
    {
        var puppet = new Puppet(isActive: false);
        puppet.Animator.SetInt("trigger", 2);
        Assert.False(puppet.Animator.IsInitialized);
        Assert.False(puppet.Animator.State.IsNamed("stand"));

        puppet.Animator.SceneObject.SetActive(true);
        Assert.True(puppet.Animator.IsInitialized);
        Assert.Equal(-1, puppet.Animator.GetInt("trigger"));
        Assert.True(puppet.Animator.State.IsNamed("stand"));

        puppet.Animator.Play("blow");
        puppet.Animator.SceneObject.SetActive(false);
        puppet.Animator.SceneObject.SetActive(true);
        Assert.True(puppet.Animator.State.IsNamed("stand"));
    }

    [Fact]
    public void IntParameter_StartsTransition_OnlyOnce()
    {
        var animator = new Puppet().Animator;
        animator.SetInt("trigger", 2);
        animator.Advance(0);
        Assert.True(animator.IsInTransition && animator.State.IsNamed("stand"));

        animator.Advance(0.25f);
        Assert.True(!animator.IsInTransition && animator.State.IsNamed("blow"));
        Assert.False(animator.State.Loops);

        animator.Advance(1.25f);
        Assert.False(animator.IsInTransition);
        Assert.Equal(1.5f, animator.State.NormalizedTime);

        // The clip has an event for a method that no component has.
        Assert.Contains("Hit", Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void Transition_BlendsBetweenPoses()
    {
        var puppet = new Puppet();
        puppet.Animator.SetFloat("speed", 1);
        puppet.Animator.SetInt("trigger", 2);
        puppet.Animator.Advance(0);
        puppet.Animator.Advance(0.125f);
        Assert.Equal(5, puppet.Arm.LocalPosition.X, 0.001);
    }

    [Fact]
    public void Transition_Ends_WhenPlayedBackward()
    {
        var animator = new Puppet().Animator;
        animator.Speed = -1;
        animator.SetInt("trigger", 2);
        animator.Advance(0);
        animator.Advance(0.25f);
        Assert.True(!animator.IsInTransition && animator.State.IsNamed("blow"));
    }

    [Fact]
    public void State_BlendsTwoClips_ByFloatParameter()
    {
        var puppet = new Puppet();
        puppet.Animator.SetFloat("speed", 0.3f);
        _game.RunFrames();
        Assert.Equal(3, puppet.Arm.LocalPosition.X, 0.001);
    }

    [Fact]
    public void Play_StartsAtNormalizedTime_AndIgnoresUnknownStates()
    {
        var puppet = new Puppet();
        puppet.Animator.Play("blow", 0.5f);
        puppet.Animator.Play("dance");
        puppet.Animator.Advance(0);
        Assert.True(puppet.Animator.State.IsNamed("blow"));
        Assert.Equal(0.5f, puppet.Arm.LocalPosition.Y, 0.001);

        puppet.Animator.Play(puppet.Animator.State.NameHash);
        Assert.Equal(0, puppet.Animator.State.NormalizedTime);
    }

    [Fact]
    public void Play_IsNotOverridden_ByPreviousParameterValue()
    {
        var animator = new Puppet().Animator;
        animator.SetInt("trigger", 1);
        animator.Play("blow");
        animator.Advance(0.5f);
        Assert.True(!animator.IsInTransition && animator.State.IsNamed("blow"));

        animator.SetInt("trigger", 1);
        animator.Advance(0);
        Assert.True(animator.IsInTransition);

        animator.Play("blow");
        animator.Advance(0.5f);
        Assert.True(animator.State.IsNamed("blow"));
    }

    [Fact]
    public void State_TransitionsToNextState_AtItsEnd()
    {
        var animator = new Puppet().Animator;
        animator.SetInt("trigger", 3);
        animator.Advance(0);
        animator.SetInt("trigger", -1);
        animator.Advance(0.9f);
        Assert.True(!animator.IsInTransition && animator.State.IsNamed("parry"));

        animator.Advance(0.1f);
        Assert.True(animator.IsInTransition);
    }

    [Fact]
    public void OverrideController_ReplacesClip_UntilReset()
    {
        var puppet = new Puppet();
        var changed = new OverrideController(puppet.Controls);
        changed.SetClip("stand", puppet.Controls.FindClip("run"));
        puppet.Animator.Controller = changed;
        _game.RunFrames();
        Assert.Equal(10, puppet.Arm.LocalPosition.X);
        Assert.Equal("stand", puppet.Controls.Clips[0].Name);

        changed.SetClip("stand", null);
        puppet.Animator.Rebind();
        _game.RunFrames();
        Assert.Equal(0, puppet.Arm.LocalPosition.X);
    }

    [Theory]
    [InlineData(false, false, 0)]
    [InlineData(true, false, 0.5f)]
    [InlineData(true, true, 0)]
    public void PausedAnimator_AdvancesOnlyInRealTime_WhenVisible(bool usesUnscaledTime, bool pausesOffscreen, float time)
    {
        var animator = new Puppet().Animator;
        (animator.UsesUnscaledTime, animator.PausesOffscreen) = (usesUnscaledTime, pausesOffscreen);
        _game.Engine.Clock.TimeScale = 0;
        _game.RunFrames(32);
        Assert.Equal(time, animator.State.NormalizedTime, 0.001);
    }

    [Fact]
    public void RootMotion_MovesObject_InsteadOfBone()
    {
        var animator = new Puppet().Animator;
        var clip = new AnimationClip(
            "stand", 1, loops: true, [new ClipTrack("arm", [Vector3.Zero, new(0, 1, 4)], [], [])], []);
        var changed = new OverrideController(animator.Controller!);
        changed.SetClip("stand", clip);
        (animator.Controller, animator.AppliesRootMotion) = (changed, true);
        animator.Advance(0.75f);
        animator.Advance(0.75f);
        Assert.Equal(6, animator.Transform.Position.Z, 0.001);
        Assert.Equal(new Vector3(0, 0.5f, 0), animator.Transform.GetChild(0).LocalPosition);
    }
}
