namespace LuaFramework;

/// <summary>Base of the game's launcher: gives the scripts their part of each frame.</summary>
[LuaVisible]
public class LuaManager : Component
{
    /// <summary>Whether precompiled scripts are wanted.</summary>
    public bool useJit = true;

    public bool showRequire;

    private LuaLooper? _looper;

    /// <summary>Lets the running scripts wait and calls them in each frame.</summary>
    public void InitLua()
    {
        var lua = LuaScriptMgr.Instance.GetLuaState();
        LuaThreads.Register(lua, this);
        StartLooper(lua);
    }

    protected void StartLooper(LuaState lua)
    {
        GameConsole.Log("Add LuaLooper");
        _looper = SceneObject.AddComponent<LuaLooper>();
        _looper.State = lua;
    }

    protected override void OnDestroyed() => StopLooper();

    /// <summary>A launcher with an end of its own calls this near it.</summary>
    protected void StopLooper()
    {
        GameConsole.Log("LuaManager onDestroy");
        if (_looper == null)
        {
            GameConsole.Log("no loop to destroy");
            return;
        }

        _looper.State = null;
        _looper.Destroy();
        _looper = null;
    }
}
