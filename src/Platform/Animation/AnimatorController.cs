namespace Platform;

/// <summary>The states of an <see cref="Animator"/>, the clips that they play, and the parameters that select and blend them.</summary>
public class AnimatorController : Asset
{
    private readonly AnimationClip[] _clips;

    internal AnimatorController(
        AnimationClip[] clips, ControllerState[] states, (string Name, int Start)[] intParameters,
        (string Name, float Start)[] floatParameters)
    {
        _clips = clips;
        States = states;
        IntParameters = intParameters;
        FloatParameters = floatParameters;
    }

    private protected AnimatorController(AnimatorController other)
        : this([.. other._clips], other.States, other.IntParameters, other.FloatParameters)
    {
    }

    /// <summary>In the order of the file.</summary>
    public IReadOnlyList<AnimationClip> Clips => _clips;

    /// <summary>The first is the initial state.</summary>
    internal ControllerState[] States { get; }

    internal (string Name, int Start)[] IntParameters { get; }

    internal (string Name, float Start)[] FloatParameters { get; }

    public AnimationClip? FindClip(string name) => Array.Find(_clips, clip => clip.Name == name);

    /// <summary>Returns the index of an integer parameter, or -1 if the name is unknown.</summary>
    internal int FindIntParameterIndex(string parameterName)
    {
        for (var i = 0; i < IntParameters.Length; i++)
        {
            if (IntParameters[i].Name == parameterName)
                return i;
        }

        return -1;
    }

    /// <summary>Returns the index of a float parameter, or -1 if the name is unknown.</summary>
    internal int FindFloatParameterIndex(string parameterName)
    {
        for (var i = 0; i < FloatParameters.Length; i++)
        {
            if (FloatParameters[i].Name == parameterName)
                return i;
        }

        return -1;
    }

    internal int FindStateIndex(int nameHash)
    {
        for (var i = 0; i < States.Length; i++)
        {
            if (States[i].NameHash == nameHash)
                return i;
        }

        return -1;
    }

    private protected void ReplaceClip(int clipIndex, AnimationClip clip) => _clips[clipIndex] = clip;
}
