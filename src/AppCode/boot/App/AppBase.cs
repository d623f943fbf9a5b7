namespace Plugins.Base;

/// <summary>
/// Base class of the component that runs the game. Forwards the engine's callbacks to virtual methods and to the modules. The modules are
/// updated in the order in which they were added.
/// </summary>
public abstract class AppBase : Component, IStep, IFixedStep, ILateStep
{
    private readonly List<CAppModule> _allModules = [];
    private readonly List<CAppModule> _updateModules = [];
    private readonly List<CAppModule> _fixedUpdateModules = [];
    private readonly List<CAppModule> _lateUpdateModules = [];

    /// <summary>Adds a module for the rest of the session. The flags select which updates it receives.</summary>
    public void AddModule(CAppModule m, bool needUpdate, bool needLateUpdate, bool needFixedUpdate)
    {
        BaseLogger.Assert(!IsModuleAlreadyExist(_allModules, m));
        _allModules.Add(m);
        if (needUpdate)
            _updateModules.Add(m);
        if (needLateUpdate)
            _lateUpdateModules.Add(m);
        if (needFixedUpdate)
            _fixedUpdateModules.Add(m);
    }

    public void SetModuleNeedUpdate(CAppModule m) => AddToUpdateList(_updateModules, m);

    public void SetModuleNeedFixedUpdate(CAppModule m) => AddToUpdateList(_fixedUpdateModules, m);

    public void SetModuleNeedLateUpdate(CAppModule m) => AddToUpdateList(_lateUpdateModules, m);

    public static bool IsModuleAlreadyExist(List<CAppModule> list, CAppModule m) => list.Contains(m);

    void IStep.Step(in FrameTime time) => UpdateModules(_updateModules, static module => module.Update());

    void IFixedStep.FixedStep(in FrameTime time) => UpdateModules(_fixedUpdateModules, static module => module.FixedUpdate());

    void ILateStep.LateStep(in FrameTime time) => UpdateModules(_lateUpdateModules, static module => module.LateUpdate());

    /// <summary>Called when the component is created.</summary>
    protected virtual void AwakeProc()
    {
    }

    /// <summary>Called before the first frame.</summary>
    protected virtual void StartProc()
    {
    }

    protected virtual void OnApplicationFocusProc(bool focus)
    {
    }

    protected virtual void OnApplicationPauseProc(bool pause)
    {
    }

    protected virtual void OnApplicationQuitProc()
    {
        BaseLogger.Info("OnApplicationQuit");
        Destroy();
    }

    /// <summary>Destroys the modules in reverse order.</summary>
    protected new virtual void Destroy()
    {
        for (var i = _allModules.Count - 1; i >= 0; i--)
            _allModules[i].Destroy();
        _allModules.Clear();
        _updateModules.Clear();
        _fixedUpdateModules.Clear();
        _lateUpdateModules.Clear();
    }

    protected sealed override void OnCreated() => AwakeProc();

    protected sealed override void OnStart() => StartProc();

    protected sealed override void OnAppFocus(bool focused) => OnApplicationFocusProc(focused);

    protected sealed override void OnAppPause(bool paused) => OnApplicationPauseProc(paused);

    protected sealed override void OnAppQuit() => OnApplicationQuitProc();

    // Modules added during the loop are updated from the next call on.
    private static void UpdateModules(List<CAppModule> modules, Action<CAppModule> update)
    {
        var count = modules.Count;
        for (var i = 0; i < count && i < modules.Count; i++)
            update(modules[i]);
    }

    private void AddToUpdateList(List<CAppModule> modules, CAppModule module)
    {
        BaseLogger.Assert(IsModuleAlreadyExist(_allModules, module));
        if (!modules.Contains(module))
            modules.Add(module);
    }
}
