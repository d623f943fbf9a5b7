using System.Collections;

namespace Plugins.Base;

/// <summary>Runs coroutines on named runners, which survive scene changes.</summary>
[LuaVisible]
public sealed class BaseCoroutineHelper
{
    private const string RootObjectName = "CoroutineHelper";
    private const string MainCoreName = "MainCoroutine";

    private static BaseCoroutineHelper? s_instance;

    private readonly Engine _engine = Engine.Current;
    private readonly SceneObject _rootObject = new(RootObjectName);
    private readonly Dictionary<string, CoroutineCore> _cores = [];

    private BaseCoroutineHelper() => _rootObject.KeepAcrossScenes();

    /// <summary>Each engine has its own instance.</summary>
    public static BaseCoroutineHelper Instance =>
        s_instance?._engine == Engine.Current ? s_instance : s_instance = new BaseCoroutineHelper();

    public Coroutine StartCoroutine(IEnumerator steps) => StartCoroutine(MainCoreName, steps);

    public Coroutine StartCoroutine(string coreName, IEnumerator steps) => GetOrCreateCoroutineCore(coreName).StartCoroutine(steps);

    public void StopCoroutine(Coroutine? coroutine) => StopCoroutine(MainCoreName, coroutine);

    public void StopCoroutine(string coreName, Coroutine? coroutine)
    {
        if (CheckCoreExists(coreName))
            _cores[coreName].StopCoroutine(coroutine);
    }

    public void StopCoroutine(IEnumerator steps) => StopCoroutine(MainCoreName, steps);

    public void StopCoroutine(string coreName, IEnumerator steps)
    {
        if (CheckCoreExists(coreName))
            _cores[coreName].StopCoroutine(steps);
    }

    public void StopAllCoroutines(string coreName)
    {
        var core = GetCoroutineCore(coreName);
        if (core != null)
            core.StopAllCoroutines();
        else
            BaseLogger.Error("Not have this coreName:{0}", coreName);
    }

    public void StopAllCoroutines()
    {
        foreach (var core in _cores.Values)
            core.StopAllCoroutines();
    }

    /// <summary>Finds a runner by its name. Returns null if it doesn't exist or was destroyed.</summary>
    public CoroutineCore? GetCoroutineCore(string coreName)
    {
        var core = _cores.GetValueOrDefault(coreName);
        return core != null ? core : null;
    }

    public CoroutineCore GetOrCreateCoroutineCore(string coreName)
    {
        var core = GetCoroutineCore(coreName);
        return core != null ? core : CreateCoroutineCore(coreName);
    }

    /// <summary>Creates a runner. An earlier runner with the same name can't be found any more, but its coroutines go on.</summary>
    public CoroutineCore CreateCoroutineCore(string coreName)
    {
        var runner = new SceneObject(coreName);
        runner.Transform.SetParent(_rootObject.Transform, keepWorldPosition: false);
        return _cores[coreName] = runner.AddComponent<CoroutineCore>();
    }

    /// <summary>Destroys a runner immediately and stops its coroutines.</summary>
    public void DestroyCoroutineCore(string coreName)
    {
        if (_cores.Remove(coreName, out var core) && core != null)
            core.SceneObject.DestroyNow();
    }

    private bool CheckCoreExists(string coreName)
    {
        if (GetCoroutineCore(coreName) != null)
            return true;

        BaseLogger.Error("You StopCoroutine with error coreName:{0}", coreName);
        return false;
    }
}

/// <summary>Runs coroutines until it is destroyed.</summary>
public sealed class CoroutineCore : Component;
