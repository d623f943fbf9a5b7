namespace LuaFramework;

/// <summary>Attaches a component written in Lua to an object and forwards the object's lifecycle events to it.</summary>
[LuaVisible]
public class CLuaComponent : Component
{
    public string componentName = "BaseLuaComponent";

    /// <summary>Whether to create the Lua component and forward events.</summary>
    public bool autoCallLuaEvent = true;

    public List<LuaArgData> args = [];

    private bool CanForwardEvents => autoCallLuaEvent && !string.IsNullOrEmpty(componentName);

    public void AddComponent()
    {
        if (CanForwardEvents && LuaScriptMgr.IsValue())
            LuaScriptMgr.Instance.CallLuaFunction("AddLuaComponent", componentName, SceneObject, args.ToArray());
    }

    public void CallLuaFunction(string funcName)
    {
        if (!CanForwardEvents)
            return;

        var id = SceneObject.InstanceId;
        if (LuaScriptMgr.IsValue())
            LuaScriptMgr.Instance.CallLuaFunction("CallLuaCompFunc", componentName, id, funcName);
    }

    protected override void OnCreated()
    {
        AddComponent();
        CallLuaFunction("Awake");
    }

    protected override void OnEnabled() => CallLuaFunction("OnEnable");

    protected override void OnStart() => CallLuaFunction("Start");

    protected override void OnDisabled() => CallLuaFunction("OnDisable");

    protected override void OnDestroyed() => CallLuaFunction("OnDestroy");
}
