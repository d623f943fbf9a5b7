namespace LuaFramework;

/// <summary>
/// Gives an object a behaviour written as a script: the scripts make it when the object comes to life and hear of the
/// object's events from then on.
/// </summary>
[LuaVisible]
public class CLuaComponent : Component
{
    public string componentName = "BaseLuaComponent";

    /// <summary>False forwards nothing.</summary>
    public bool autoCallLuaEvent = true;

    public List<LuaArgData> args = [];

    public void AddComponent()
    {
        if (IsForwarding && LuaScriptMgr.IsValue())
            LuaScriptMgr.Instance.CallLuaFunction("AddLuaComponent", componentName, SceneObject, args.ToArray());
    }

    public void CallLuaFunction(string funcName)
    {
        if (!IsForwarding)
            return;

        var id = SceneObject.InstanceId;
        if (LuaScriptMgr.IsValue())
            LuaScriptMgr.Instance.CallLuaFunction("CallLuaCompFunc", componentName, id, funcName);
    }

    private bool IsForwarding => autoCallLuaEvent && !string.IsNullOrEmpty(componentName);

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
