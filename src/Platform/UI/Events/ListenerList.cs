/*
 * Keeps callbacks for zero, one or two parameters and calls them on Invoke. In each class, the
 * inherited stored entries run first, then the delegates added by code. Adding and removing
 * replace the delegate array instead of changing it, so a listener may add or remove listeners
 * while Invoke is running.
 */
namespace Platform;

/// <summary>Listeners without parameters. They are called in the order in which they were added.</summary>
public class ListenerList : ListenerListBase
{
    /// <summary>
    /// Elements are not changed in place; a running loop keeps the array it started with.
    /// </summary>
    private Action[] _listeners = [];

    public void AddListener(Action listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        _listeners = [.. _listeners, listener];
    }

    /// <summary>
    /// Removes each equal delegate, so a listener added twice is gone after one call. An unknown
    /// listener or null changes nothing.
    /// </summary>
    public void RemoveListener(Action listener) => _listeners = Array.FindAll(_listeners, other => other != listener);

    /// <summary>Removes the listeners that code has added. Those from the template stay.</summary>
    public void RemoveAllListeners() => _listeners = [];

    public void Invoke()
    {
        if (stored.Count > 0)
            ListenerInvoker.Invoke(stored);
        // The field is read after the stored entries have run, so their changes count in this
        // call; changes made inside the loop count from the next.
        foreach (var listener in _listeners)
            ListenerInvoker.InvokeSafely(listener, 0, static (listener, _) => listener());
    }
}

/// <summary>Listeners with one parameter.</summary>
public class ListenerList<T> : ListenerListBase
{
    private Action<T>[] _listeners = [];

    public void AddListener(Action<T> listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        _listeners = [.. _listeners, listener];
    }

    public void RemoveListener(Action<T> listener) => _listeners = Array.FindAll(_listeners, other => other != listener);

    public void RemoveAllListeners() => _listeners = [];

    public void Invoke(T value)
    {
        if (stored.Count > 0)
            ListenerInvoker.Invoke(stored, value);
        foreach (var listener in _listeners)
            ListenerInvoker.InvokeSafely(listener, value, static (listener, value) => listener(value));
    }
}

/// <summary>Listeners with two parameters.</summary>
public class ListenerList<T1, T2> : ListenerListBase
{
    private Action<T1, T2>[] _listeners = [];

    public void AddListener(Action<T1, T2> listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        _listeners = [.. _listeners, listener];
    }

    public void RemoveListener(Action<T1, T2> listener) => _listeners = Array.FindAll(_listeners, other => other != listener);

    public void RemoveAllListeners() => _listeners = [];

    public void Invoke(T1 first, T2 second)
    {
        if (stored.Count > 0)
            ListenerInvoker.Invoke(stored, first, second);
        // Both values travel as one tuple, because the static lambda can't capture them.
        foreach (var listener in _listeners)
            ListenerInvoker.InvokeSafely(listener, (first, second), static (listener, values) => listener(values.first, values.second));
    }
}
