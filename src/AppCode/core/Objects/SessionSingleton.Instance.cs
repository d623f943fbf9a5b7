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
internal sealed class SessionSingleton<T>(Func<T> make, Action<T>? end = null) : SessionSingleton where T : class
{
    private T? _value;

    public T Value => _value ?? Create();

    public T? ValueOrNull => _value;

    private protected override void Finish()
    {
        var value = _value!;
        try
        {
            end?.Invoke(value);
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
        }

        _value = null;
    }

    private T Create()
    {
        MainThread.Assert();
        _value = make();
        Register();
        return _value;
    }
}
