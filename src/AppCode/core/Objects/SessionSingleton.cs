namespace GameEngine;

/// <summary>
/// A manager's singleton, which is created on first use and lives for one session of the game. It ends with the engine or, at a
/// restart, before the resources are cleared. The newest singletons end first. Main thread only.
/// <code>
/// private static readonly SessionSingleton&lt;FogMgr&gt; s_instance = new(static () => new FogMgr(), static fog => fog.Destroy());
/// public static FogMgr instance => s_instance.Value;
/// </code>
/// The end action is optional. <see cref="ValueOrNull"/> doesn't create an instance. <see cref="SessionSingleton.End"/> ends it earlier.
/// </summary>
internal sealed class SessionSingleton<T>(Func<T> create, Action<T>? end = null) : SessionSingleton where T : class
{
    private T? _value;

    public T Value => _value ?? Create();

    public T? ValueOrNull => _value;

    private protected override void ReleaseValue()
    {
        var value = _value!;
        try
        {
            end?.Invoke(value);
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }

        _value = null;
    }

    private T Create()
    {
        MainThread.Assert();
        _value = create();
        Register();
        return _value;
    }
}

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
        while (s_activeSingletons.FindLast(singleton => !isRestart || !singleton.SurvivesRestart) is { } newest)
            newest.End();
    }

    /// <summary>Ends the instance, if there is one.</summary>
    public void End()
    {
        if (s_activeSingletons.Remove(this))
            ReleaseValue();
    }

    private protected abstract void ReleaseValue();

    private protected void Register() => s_activeSingletons.Add(this);
}
