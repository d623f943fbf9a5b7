using GameEngine.Utils;

/// <summary>Forwards the developers' shortcut keys to the scripts, except F10, which collects garbage.</summary>
public sealed class DevShortcutKeyHelper : Component, IStep
{
    private const string KeyDownEventName = "DevKeyDown";

    void IStep.Step(in FrameTime time)
    {
        var input = Engine.Current.Input;
        if (!input.WasAnyKeyPressed)
            return;

        for (var key = Key.F1; key <= Key.F10; key++)
        {
            if (!input.WasKeyPressed(key))
                continue;

            if (key == Key.F10)
                CollectGarbage();
            else
                EventDispatcher.TriggerLuaEvent(KeyDownEventName, "f" + (key - Key.F1 + 1));
            break;
        }

        if (input.WasKeyPressed(Key.Return) && input.IsKeyHeld(Key.LeftControl))
            EventDispatcher.TriggerLuaEvent(KeyDownEventName, "gm");
        if (input.WasKeyPressed(Key.Escape))
            EventDispatcher.TriggerLuaEvent(KeyDownEventName, "Escape");
    }

    private static void CollectGarbage()
    {
        LuaScriptMgr.GetInstanceOrNull()?.LuaGC(true);
        AssetMemory.CollectGarbage();
    }
}
