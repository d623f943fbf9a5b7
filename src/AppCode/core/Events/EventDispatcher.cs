namespace GameEngine.Utils;

/// <summary>The one event bus of the process, for client code and scripts.</summary>
[LuaVisible]
public static class EventDispatcher
{
    private static readonly EventController m_eventController = new();

    public static IReadOnlyDictionary<string, Delegate[]> TheRouter => m_eventController.TheRouter;

    public static void AddEventListener(string eventType, Delegate handler) =>
        m_eventController.AddEventListener(eventType, handler);

    public static void RemoveEventListener(string eventType, Delegate handler) =>
        m_eventController.RemoveEventListener(eventType, handler);

    /// <summary>Takes a script's plain function, which hears events with one value.</summary>
    public static void AddEventListener(string eventType, Action<object?> handler) =>
        m_eventController.AddEventListener(eventType, handler);

    public static void RemoveEventListener(string eventType, Action<object?> handler) =>
        m_eventController.RemoveEventListener(eventType, handler);

    /// <summary>Calls the listeners without values, but for static methods.</summary>
    public static void TriggerEvent(string eventType) => m_eventController.TriggerEvent(eventType);

    [LuaVisible(false)]
    public static void TriggerEvent(string eventType, float arg) => m_eventController.TriggerEvent(eventType, arg);

    public static void TriggerEvent<T>(string eventType, T task, float progress) where T : struct, Enum =>
        m_eventController.TriggerEvent(eventType, task, progress);

    public static void TriggerEvent(string eventType, object? arg1) => m_eventController.TriggerEvent(eventType, arg1);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2) =>
        m_eventController.TriggerEvent(eventType, arg1, arg2);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3) =>
        m_eventController.TriggerEvent(eventType, arg1, arg2, arg3);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3, object? arg4) =>
        m_eventController.TriggerEvent(eventType, arg1, arg2, arg3, arg4);

    public static void AddEventLuaListener(string eventType, ILuaFunction? func, object? self = null) =>
        m_eventController.AddEventLuaListener(eventType, func, self);

    public static void RemoveEventLuaListener(string eventType, ILuaFunction? func, object? self = null) =>
        m_eventController.RemoveEventLuaListener(eventType, func, self);

    public static void RemoveAllEventLuaListener() => m_eventController.RemoveAllEventLuaListener();

    public static void TriggerLuaEvent(string eventType, object? first = null, object? second = null) =>
        m_eventController.TriggerLuaEvent(eventType, first, second);

    public static void UpdateLuaEvent() => m_eventController.UpdateLuaEvent();

    public static void MarkAsPermanent(string eventType) => m_eventController.MarkAsPermanent(eventType);

    public static void Cleanup() => m_eventController.Cleanup();
}
