namespace GameEngine.Utils;

// Script listeners. They are added and removed in the next frame or when the event is triggered, whichever comes first.
public sealed partial class EventController
{
    private readonly Dictionary<string, LuaEventPushInfo[]> _luaRouter = [];
    private readonly Dictionary<string, List<LuaEventPushInfo>> _luaChanges = [];
    private readonly List<string> _changedEvents = [];

    /// <param name="self">If not null, passed as the first argument.</param>
    public void AddEventLuaListener(string eventType, ILuaFunction? func, object? self) =>
        Queue(eventType, new LuaEventPushInfo(func, true, self));

    /// <param name="func">Null removes all script listeners of the event.</param>
    public void RemoveEventLuaListener(string eventType, ILuaFunction? func, object? self) =>
        Queue(eventType, new LuaEventPushInfo(func, false, self));

    public void RemoveAllEventLuaListener()
    {
        _changedEvents.Clear();
        _luaChanges.Clear();
        _luaRouter.Clear();
    }

    /// <summary>Applies all queued additions and removals. Called every frame.</summary>
    public void UpdateLuaEvent()
    {
        // The list may grow: a logged warning can call a script that queues another change.
        for (var i = 0; i < _changedEvents.Count; i++)
            ApplyChanges(_changedEvents[i]);
        _changedEvents.Clear();
    }

    /// <summary>Calls the script listeners with the first argument and, if it isn't null, the second one.</summary>
    public void TriggerLuaEvent(string eventType, object? first, object? second)
    {
        ApplyChanges(eventType);
        if (!_luaRouter.TryGetValue(eventType, out var listeners))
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

    private void Queue(string eventType, LuaEventPushInfo change)
    {
        _luaChanges.GetOrMake(eventType).Add(change);
        _changedEvents.Add(eventType);
    }

    private void ApplyChanges(string eventType)
    {
        if (!_luaChanges.TryGetValue(eventType, out var changes) || changes.Count == 0)
            return;

        // Copied, since a trigger of the same event may be iterating over the array.
        var listeners = _luaRouter.GetValueOrDefault(eventType, []).ToList();
        for (var i = 0; i < changes.Count; i++)
            Apply(eventType, changes[i], listeners);
        changes.Clear();

        if (listeners.Count == 0)
            _luaRouter.Remove(eventType);
        else
            _luaRouter[eventType] = [.. listeners];
    }

    private static void Apply(string eventType, LuaEventPushInfo change, List<LuaEventPushInfo> listeners)
    {
        var index = listeners.FindIndex(change.IsSame);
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
