namespace GameEngine;

/// <summary>Base class and list of the singletons that end with a session of the game.</summary>
internal abstract class SessionSingleton
{
    private static readonly List<SessionSingleton> s_activeSingletons = [];

    static SessionSingleton() => Engine.Ended += static () => EndAll(isRestart: false);

    /// <summary>If true, the singleton only ends with the engine.</summary>
    public bool SurvivesRestart { get; init; }

    public static void EndAll(bool isRestart)
    {
        // The list is searched again each time, since ending a singleton can create others.
        while (s_activeSingletons.FindLast(one => !isRestart || !one.SurvivesRestart) is { } newest)
            newest.End();
    }

    /// <summary>Does nothing if there is no instance.</summary>
    public void End()
    {
        if (s_activeSingletons.Remove(this))
            Finish();
    }

    private protected abstract void Finish();

    private protected void Register() => s_activeSingletons.Add(this);
}
