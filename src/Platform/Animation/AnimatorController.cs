namespace Platform;

/// <summary>
/// What an <see cref="Animator"/> can do: its states, the clips that they play, and the numbers that choose between them.
/// </summary>
public class AnimatorController : Asset
{
    private readonly AnimationClip[] _clips;

    internal AnimatorController(
        AnimationClip[] clips, ControllerState[] states, (string Name, int Start)[] ints, (string Name, float Start)[] floats)
    {
        _clips = clips;
        States = states;
        Ints = ints;
        Floats = floats;
    }

    private protected AnimatorController(AnimatorController other) : this([.. other._clips], other.States, other.Ints, other.Floats)
    {
    }

    /// <summary>In the order of the file; the first is the one that a figure stands with.</summary>
    public IReadOnlyList<AnimationClip> Clips => _clips;

    /// <summary>The first is the one that a figure begins with.</summary>
    internal ControllerState[] States { get; }

    internal (string Name, int Start)[] Ints { get; }

    internal (string Name, float Start)[] Floats { get; }

    public AnimationClip? FindClip(string name) => Array.Find(_clips, clip => clip.Name == name);

    /// <summary>The place of a whole number; -1 for an unknown name.</summary>
    internal int FindInt(string name)
    {
        for (var i = 0; i < Ints.Length; i++)
        {
            if (Ints[i].Name == name)
                return i;
        }

        return -1;
    }

    /// <summary>The place of a number; -1 for an unknown name.</summary>
    internal int FindFloat(string name)
    {
        for (var i = 0; i < Floats.Length; i++)
        {
            if (Floats[i].Name == name)
                return i;
        }

        return -1;
    }

    internal int FindState(int pathHash)
    {
        for (var i = 0; i < States.Length; i++)
        {
            if (States[i].PathHash == pathHash)
                return i;
        }

        return -1;
    }

    private protected void Replace(int index, AnimationClip clip) => _clips[index] = clip;
}
