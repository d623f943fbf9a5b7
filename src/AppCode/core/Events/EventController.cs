namespace GameEngine.Utils;

/// <summary>
/// Calls the listeners of events, which are identified by strings. All C# listeners of an event must have the same delegate type. Main
/// thread only.
/// </summary>
public sealed class EventController
{
    /// <summary>Arrays are replaced, not modified, so listeners can be added and removed while an event is triggered.</summary>
    private readonly Dictionary<string, Delegate[]> _listenersByEvent = [];

    private readonly List<string> _permanentEvents = [];
    private readonly Dictionary<string, LuaEventPushInfo[]> _luaListenersByEvent = [];
    private readonly Dictionary<string, List<LuaEventPushInfo>> _luaListenerChanges = [];
    private readonly List<string> _changedEvents = [];

    public IReadOnlyDictionary<string, Delegate[]> TheRouter => _listenersByEvent;

    /// <summary>Keeps an event's listeners during <see cref="Cleanup"/>.</summary>
    public void MarkAsPermanent(string eventType) => _permanentEvents.Add(eventType);

    public bool ContainsEvent(string eventType) => _listenersByEvent.ContainsKey(eventType);

    /// <summary>Removes the listeners of all events that aren't permanent. Events with only script listeners are skipped.</summary>
    public void Cleanup()
    {
        foreach (var eventType in _listenersByEvent.Keys.Except(_permanentEvents).ToArray())
        {
            _listenersByEvent.Remove(eventType);
            _luaListenersByEvent.Remove(eventType);
        }
    }

    public void AddEventListener(string eventType, Delegate handler)
    {
        var listeners = _listenersByEvent.GetValueOrDefault(eventType, []);
        if (listeners.Length > 0 && listeners[0].GetType() != handler.GetType())
        {
            throw new EventException(
                $"Try to add not correct event {eventType}. Current type is {listeners[0].GetType().Name}, adding type is {handler.GetType().Name}.");
        }

        _listenersByEvent[eventType] = [.. listeners, handler];
    }

    /// <summary>If the listener was added several times, removes the last one.</summary>
    public void RemoveEventListener(string eventType, Delegate handler)
    {
        if (!_listenersByEvent.TryGetValue(eventType, out var listeners))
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
            _listenersByEvent.Remove(eventType);
        else
            _listenersByEvent[eventType] = [.. listeners[..index], .. listeners[(index + 1)..]];
    }

    /// <summary>Calls the event's listeners, which must take no arguments. Static methods are skipped.</summary>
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
            && _listenersByEvent.GetValueOrDefault(eventType) is [Action<GameLoadingTaskType, float>, ..])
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

    /// <summary>Adds a script listener in the next frame or when the event is triggered, whichever comes first.</summary>
    /// <param name="self">If not null, passed as the first argument.</param>
    public void AddEventLuaListener(string eventType, ILuaFunction? func, object? self) =>
        QueueListenerChange(eventType, new LuaEventPushInfo(func, true, self));

    /// <param name="func">Null removes all script listeners of the event.</param>
    public void RemoveEventLuaListener(string eventType, ILuaFunction? func, object? self) =>
        QueueListenerChange(eventType, new LuaEventPushInfo(func, false, self));

    public void RemoveAllEventLuaListener()
    {
        _changedEvents.Clear();
        _luaListenerChanges.Clear();
        _luaListenersByEvent.Clear();
    }

    /// <summary>Applies all queued additions and removals. Called every frame.</summary>
    public void UpdateLuaEvent()
    {
        // The list may grow: a logged warning can call a script that queues another change.
        for (var i = 0; i < _changedEvents.Count; i++)
            ApplyListenerChanges(_changedEvents[i]);
        _changedEvents.Clear();
    }

    /// <summary>Calls the script listeners with the first argument, and with the second one unless that is null.</summary>
    public void TriggerLuaEvent(string eventType, object? first, object? second)
    {
        ApplyListenerChanges(eventType);
        if (!_luaListenersByEvent.TryGetValue(eventType, out var listeners))
            return;

        foreach (var listener in listeners)
        {
            if (!listener.HasFunction)
                throw new EventException($"TriggerEvent {eventType} error: types of parameters are not match.");

            try
            {
                Call(listener.call_back!, listener.lua_self, first, second);
            }
            catch (Exception exception)
            {
                GameLogger.Except(exception);
            }
        }
    }

    private void Trigger<TListener, TArgs>(string eventType, TArgs args, Action<TListener, TArgs> call)
        where TListener : Delegate
    {
        MainThread.Assert();
        if (!_listenersByEvent.TryGetValue(eventType, out var listeners))
            return;

        foreach (var listener in listeners)
        {
            if (listener is not TListener typedListener)
                throw new EventException($"TriggerEvent {eventType} error: types of parameters are not match.");

            try
            {
                call(typedListener, args);
            }
            catch (Exception exception)
            {
                GameLogger.Except(exception);
            }
        }
    }

    private static void Call(ILuaFunction function, object? self, object? first, object? second)
    {
        if (self != null && second != null)
            function.Call(self, first, second);
        else if (self != null)
            function.Call(self, first);
        else if (second != null)
            function.Call(first, second);
        else
            function.Call([first]);
    }

    private void QueueListenerChange(string eventType, LuaEventPushInfo change)
    {
        _luaListenerChanges.GetOrAdd(eventType).Add(change);
        _changedEvents.Add(eventType);
    }

    private void ApplyListenerChanges(string eventType)
    {
        if (!_luaListenerChanges.TryGetValue(eventType, out var changes) || changes.Count == 0)
            return;

        // Copied, since a trigger of the same event may be iterating over the array.
        var listeners = _luaListenersByEvent.GetValueOrDefault(eventType, []).ToList();
        for (var i = 0; i < changes.Count; i++)
            ApplyListenerChange(eventType, changes[i], listeners);
        changes.Clear();

        if (listeners.Count == 0)
            _luaListenersByEvent.Remove(eventType);
        else
            _luaListenersByEvent[eventType] = [.. listeners];
    }

    private static void ApplyListenerChange(string eventType, LuaEventPushInfo change, List<LuaEventPushInfo> listeners)
    {
        var index = listeners.FindIndex(change.IsSameListener);
        if (change.is_add)
        {
            if (index < 0)
                listeners.Add(change);
        }
        else if (!change.HasFunction)
        {
            listeners.Clear();
        }
        else if (index >= 0)
        {
            listeners.RemoveAt(index);
        }
        else
        {
            GameLogger.Warning(eventType + "尝试移除,但没有对应的事件");
        }
    }
}

/// <summary>Thrown if a listener's type doesn't match its event.</summary>
public sealed class EventException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>A script listener, or a queued request to add or remove one.</summary>
/// <param name="lua_self">If not null, passed as the first argument.</param>
internal readonly record struct LuaEventPushInfo(ILuaFunction? call_back, bool is_add, object? lua_self)
{
    public bool HasFunction => call_back is { IsReleased: false };

    /// <summary>Whether two listeners have the same function and the same first argument.</summary>
    public bool IsSameListener(LuaEventPushInfo other) => Equals(call_back, other.call_back) && Equals(lua_self, other.lua_self);
}
