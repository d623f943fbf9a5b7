namespace Platform;

/// <summary>Another controller with some of its clips replaced.</summary>
public sealed class OverrideController(AnimatorController controller) : AnimatorController(controller)
{
    /// <summary>The controller that it stands on.</summary>
    public AnimatorController Base { get; } = controller;

    /// <summary>
    /// Plays another clip wherever the controller plays the one of that name; none brings back its own. Animators notice when they
    /// are bound anew.
    /// </summary>
    public void SetClip(string name, AnimationClip? clip)
    {
        for (var i = 0; i < Base.Clips.Count; i++)
        {
            if (Base.Clips[i].Name == name)
                Replace(i, clip == null ? Base.Clips[i] : clip);
        }
    }
}
