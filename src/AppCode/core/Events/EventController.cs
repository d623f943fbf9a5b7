namespace GameEngine.Utils;

/// <summary>
/// Calls the listeners of events, which are identified by strings. All C# listeners of an event must have the same delegate type. Main
/// thread only.
/// </summary>
public sealed partial class EventController
{
    /// <summary>Arrays are replaced, not modified, so that listeners can be added and removed while an event is triggered.</summary>
    private readonly Dictionary<string, Delegate[]> _router = [];

    private readonly List<string> _permanentEvents = [];

    public IReadOnlyDictionary<string, Delegate[]> TheRouter => _router;

    /// <summary>Keeps an event's listeners during <see cref="Cleanup"/>.</summary>
    public void MarkAsPermanent(string eventType) => _permanentEvents.Add(eventType);

    public bool ContainsEvent(string eventType) => _router.ContainsKey(eventType);

    /// <summary>Removes all listeners from the events that have C# listeners and aren't permanent.</summary>
    public void Cleanup()
    {
        foreach (var eventType in _router.Keys.Except(_permanentEvents).ToArray())
        {
            _router.Remove(eventType);
            _luaRouter.Remove(eventType);
        }
    }

    public void AddEventListener(string eventType, Delegate handler)
    {
        var listeners = _router.GetValueOrDefault(eventType, []);
        if (listeners.Length > 0 && listeners[0].GetType() != handler.GetType())
        {
            throw new EventException(
                $"Try to add not correct event {eventType}. Current type is {listeners[0].GetType().Name}, adding type is {handler.GetType().Name}.");
        }

        _router[eventType] = [.. listeners, handler];
    }

    /// <summary>If the listener was added several times, removes the last one.</summary>
    public void RemoveEventListener(string eventType, Delegate handler)
    {
        if (!_router.TryGetValue(eventType, out var listeners))
            return;

        if (listeners[0].GetType() != handler.GetType())
        {
            throw new EventException(
                $"Remove listener {eventType}\" failed, Current type is {listeners[0].GetType()}, adding type is {handler.GetType()}.");
        }

        var index = Array.LastIndexOf(listeners, handler);
        if (index < 0)
            return;

        if (listeners.Length == 1)
            _router.Remove(eventType);
        else
            _router[eventType] = [.. listeners[..index], .. listeners[(index + 1)..]];
    }

    /// <summary>Calls the listeners that take no arguments. Static methods are skipped.</summary>
    public void TriggerEvent(string eventType) => Trigger<Action, int>(eventType, 0, static (listener, _) =>
    {
        if (listener.Target != null)
            listener();
    });

    public void TriggerEvent(string eventType, float arg) =>
        Trigger<Action<float>, float>(eventType, arg, static (listener, arg) => listener(arg));

    public void TriggerEvent(string eventType, GameLoadingTaskType task, float progress) =>
        Trigger<Action<GameLoadingTaskType, float>, (GameLoadingTaskType, float)>(
            eventType, (task, progress), static (listener, args) => listener(args.Item1, args.Item2));

    public void TriggerEvent(string eventType, object? arg1) =>
        Trigger<Action<object?>, object?>(eventType, arg1, static (listener, arg) => listener(arg));

    public void TriggerEvent(string eventType, object? arg1, object? arg2)
    {
        // Scripts pass loading tasks as numbers.
        if ((arg1, arg2) is (double task, double progress)
            && _router.GetValueOrDefault(eventType) is [Action<GameLoadingTaskType, float>, ..])
        {
            TriggerEvent(eventType, (GameLoadingTaskType)task, (float)progress);
            return;
        }

        Trigger<Action<object?, object?>, (object?, object?)>(
            eventType, (arg1, arg2), static (listener, args) => listener(args.Item1, args.Item2));
    }

    public void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3) =>
        Trigger<Action<object?, object?, object?>, (object?, object?, object?)>(
            eventType, (arg1, arg2, arg3), static (listener, args) => listener(args.Item1, args.Item2, args.Item3));

    public void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3, object? arg4) =>
        Trigger<Action<object?, object?, object?, object?>, (object?, object?, object?, object?)>(
            eventType, (arg1, arg2, arg3, arg4), static (listener, args) => listener(args.Item1, args.Item2, args.Item3, args.Item4));

    private void Trigger<TListener, TArgs>(string eventType, TArgs args, Action<TListener, TArgs> call)
        where TListener : Delegate
    {
        MainThread.Assert();
        if (!_router.TryGetValue(eventType, out var listeners))
            return;

        foreach (var listener in listeners)
        {
            if (listener is not TListener fitting)
                throw new EventException($"TriggerEvent {eventType} error: types of parameters are not match.");

            try
            {
                call(fitting, args);
            }
            catch (Exception exception)
            {
                GameLogger.Except(exception);
            }
        }
    }
}
