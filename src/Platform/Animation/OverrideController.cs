namespace Platform;

/// <summary>Another controller with some of its clips replaced.</summary>
public sealed class OverrideController(AnimatorController controller) : AnimatorController(controller)
{
    /// <summary>The original controller.</summary>
    public AnimatorController Base { get; } = controller;

    /// <summary>
    /// Replaces the original controller's clip of this name. Null restores it. Call <see cref="Animator.Rebind"/> afterwards.
    /// </summary>
    public void SetClip(string clipName, AnimationClip? clip)
    {
        for (var i = 0; i < Base.Clips.Count; i++)
        {
            if (Base.Clips[i].Name == clipName)
                ReplaceClip(i, clip == null ? Base.Clips[i] : clip);
        }
    }
}
