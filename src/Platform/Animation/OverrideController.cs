namespace Platform;

/// <summary>Another controller with some of its clips replaced.</summary>
public sealed class OverrideController(AnimatorController controller) : AnimatorController([.. controller.Clips])
{
    /// <summary>The controller that it stands on.</summary>
    public AnimatorController Base { get; } = controller;

    /// <summary>Plays another clip wherever the controller plays the one of that name; none brings back its own.</summary>
    public void SetClip(string name, AnimationClip? clip)
    {
    }
}
