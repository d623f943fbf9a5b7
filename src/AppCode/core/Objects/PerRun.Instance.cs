namespace GameEngine;

/// <summary>
/// The one instance of a manager that lives for one run of the game, made when first used. A restart ends it before the
/// resources are cleared, the engine's end does too, the newest first. Main thread only.
/// <code>
/// private static readonly PerRun&lt;FogMgr&gt; s_instance = new(static () => new FogMgr(), static fog => fog.Destroy());
/// public static FogMgr instance => s_instance.Value;
/// </code>
/// The end action may be left out. <see cref="ValueOrNull"/> makes nothing; <see cref="PerRun.End"/> ends it earlier.
/// </summary>
internal sealed class PerRun<T>(Func<T> make, Action<T>? end = null) : PerRun where T : class
{
    private T? _value;

    public T Value => _value ?? Make();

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

    private T Make()
    {
        MainThread.Assert();
        _value = make();
        Join();
        return _value;
    }
}
