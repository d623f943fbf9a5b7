namespace Platform;

/// <summary>States that an <see cref="Animator"/> can be in, the clips that they play, and what leads from one to the other.</summary>
public class AnimatorController : Asset
{
    private protected AnimatorController(AnimationClip[] clips) => Clips = clips;

    /// <summary>In the order of the file; the first is the one that a figure stands with.</summary>
    public IReadOnlyList<AnimationClip> Clips { get; }

    public AnimationClip? FindClip(string name)
    {
        foreach (var clip in Clips)
        {
            if (clip.Name == name)
                return clip;
        }

        return null;
    }
}
