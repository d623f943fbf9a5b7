namespace Platform;

/// <summary>The states of an <see cref="Animator"/>, the clips that they play, and the parameters that select and blend them.</summary>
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

    /// <summary>In the order of the file. The first is the idle animation.</summary>
    public IReadOnlyList<AnimationClip> Clips => _clips;

    /// <summary>The first is the initial state.</summary>
    internal ControllerState[] States { get; }

    internal (string Name, int Start)[] Ints { get; }

    internal (string Name, float Start)[] Floats { get; }

    public AnimationClip? FindClip(string name) => Array.Find(_clips, clip => clip.Name == name);

    /// <summary>Returns the index of an integer parameter, or -1 if the name is unknown.</summary>
    internal int FindInt(string name)
    {
        for (var i = 0; i < Ints.Length; i++)
        {
            if (Ints[i].Name == name)
                return i;
        }

        return -1;
    }

    /// <summary>Returns the index of a float parameter, or -1 if the name is unknown.</summary>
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
