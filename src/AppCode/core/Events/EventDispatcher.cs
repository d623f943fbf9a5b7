namespace GameEngine.Utils;

/// <summary>The global event bus for C# code and scripts.</summary>
[LuaVisible]
public static class EventDispatcher
{
    private static readonly EventController s_controller = new();

    public static IReadOnlyDictionary<string, Delegate[]> TheRouter => s_controller.TheRouter;

    public static void AddEventListener(string eventType, Delegate handler) =>
        s_controller.AddEventListener(eventType, handler);

    public static void RemoveEventListener(string eventType, Delegate handler) =>
        s_controller.RemoveEventListener(eventType, handler);

    /// <summary>Adds a script function that receives events with one argument.</summary>
    public static void AddEventListener(string eventType, Action<object?> handler) =>
        s_controller.AddEventListener(eventType, handler);

    public static void RemoveEventListener(string eventType, Action<object?> handler) =>
        s_controller.RemoveEventListener(eventType, handler);

    /// <summary>Calls the event's listeners, which must take no arguments. Static methods are skipped.</summary>
    public static void TriggerEvent(string eventType) => s_controller.TriggerEvent(eventType);

    [LuaVisible(false)]
    public static void TriggerEvent(string eventType, float arg) => s_controller.TriggerEvent(eventType, arg);

    [LuaVisible(false)]
    public static void TriggerEvent(string eventType, GameLoadingTaskType task, float progress) =>
        s_controller.TriggerEvent(eventType, task, progress);

    public static void TriggerEvent(string eventType, object? arg1) => s_controller.TriggerEvent(eventType, arg1);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2) =>
        s_controller.TriggerEvent(eventType, arg1, arg2);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3) =>
        s_controller.TriggerEvent(eventType, arg1, arg2, arg3);

    public static void TriggerEvent(string eventType, object? arg1, object? arg2, object? arg3, object? arg4) =>
        s_controller.TriggerEvent(eventType, arg1, arg2, arg3, arg4);

    public static void AddEventLuaListener(string eventType, ILuaFunction? func, object? self = null) =>
        s_controller.AddEventLuaListener(eventType, func, self);

    public static void RemoveEventLuaListener(string eventType, ILuaFunction? func, object? self = null) =>
        s_controller.RemoveEventLuaListener(eventType, func, self);

    public static void RemoveAllEventLuaListener() => s_controller.RemoveAllEventLuaListener();

    public static void TriggerLuaEvent(string eventType, object? first = null, object? second = null) =>
        s_controller.TriggerLuaEvent(eventType, first, second);

    public static void UpdateLuaEvent() => s_controller.UpdateLuaEvent();

    public static void MarkAsPermanent(string eventType) => s_controller.MarkAsPermanent(eventType);

    public static void Cleanup() => s_controller.Cleanup();
}
