namespace Platform;

/// <summary>Moves the objects below its own by the clips of a controller's states, and mixes them when the state changes.</summary>
public sealed class Animator : Component
{
    [Saved]
    public AnimatorController? Controller { get; set; }

    [Saved]
    public float Speed { get; set; } = 1;

    /// <summary>Whether the object itself walks as far as the clips move its first bone.</summary>
    [Saved]
    public bool AppliesRootMotion { get; set; }

    /// <summary>Whether it goes on when the game's time stands still.</summary>
    [Saved]
    public bool UsesRealTime { get; set; }

    /// <summary>Whether it stands still while no camera sees what it moves.</summary>
    [Saved]
    public bool StopsUnseen { get; set; }

    /// <summary>Whether it has a controller and has been active; before that it has no state and ignores what is set.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Whether the next state is being mixed in.</summary>
    public bool IsInTransition { get; private set; }

    /// <summary>The state that plays; during a transition the old one.</summary>
    public AnimatorState State { get; private set; }

    /// <summary>The number by which a state is called.</summary>
    public static int HashOf(string state) => (int)Crc32.Of(System.Text.Encoding.UTF8.GetBytes(state));

    public int GetInt(string name) => 0;

    public void SetInt(string name, int value)
    {
    }

    public float GetFloat(string name) => 0;

    public void SetFloat(string name, float value)
    {
    }

    /// <param name="time">Where the clip begins, from 0 to 1.</param>
    public void Play(string state, float time = 0) => Play(HashOf(state), time);

    /// <inheritdoc cref="Play(string, float)"/>
    public void Play(int pathHash, float time = 0)
    {
    }

    /// <summary>Goes on by some seconds at once; 0 begins the transition that is due.</summary>
    public void Advance(float seconds)
    {
    }

    /// <summary>Looks for the moved objects again and begins with the first state.</summary>
    public void Rebind()
    {
    }
}
