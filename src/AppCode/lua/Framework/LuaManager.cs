namespace LuaFramework;

/// <summary>Base class of the game's launcher. It runs the scripts' frame events and coroutines.</summary>
[LuaVisible]
public class LuaManager : Component
{
    public bool useJit = true;

    /// <summary>Not used by the game.</summary>
    public bool showRequire;

    private LuaFrameEventRunner? _frameEventRunner;

    /// <summary>Starts the frame events and coroutines of the open Lua state.</summary>
    public void InitLua()
    {
        var lua = LuaScriptMgr.Instance.GetLuaState();
        LuaCoroutineRunner.Start(lua, this);
        StartLooper(lua);
    }

    protected void StartLooper(LuaState lua)
    {
        GameConsole.Log("Add LuaLooper");
        _frameEventRunner = SceneObject.AddComponent<LuaFrameEventRunner>();
        _frameEventRunner.State = lua;
    }

    protected override void OnDestroyed() => StopFrameEvents();

    /// <summary>Stops the frame events. Derived classes that override <see cref="OnDestroyed"/> have to call this.</summary>
    protected void StopFrameEvents()
    {
        GameConsole.Log("LuaManager onDestroy");
        if (_frameEventRunner == null)
        {
            GameConsole.Log("no loop to destroy");
            return;
        }

        _frameEventRunner.State = null;
        _frameEventRunner.Destroy();
        _frameEventRunner = null;
    }
}
