using System.Collections;
using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>Runs coroutines for objects that aren't components, on one runner that survives scene changes.</summary>
public sealed class CoroutineMgr
{
    private static CoroutineMgr? s_instance;

    private readonly Engine _engine = Engine.Current;
    private readonly CoroutineCore _core;

    private CoroutineMgr()
    {
        var runner = new SceneObject("CoroutineMgr");
        runner.KeepAcrossScenes();
        _core = runner.AddComponent<CoroutineCore>();
    }

    /// <summary>Each engine has its own instance.</summary>
    public static CoroutineMgr instance =>
        s_instance?._engine == Engine.Current ? s_instance : s_instance = new CoroutineMgr();

    /// <summary>Starts a coroutine. Returns null if the runner was destroyed.</summary>
    public Coroutine? StartCorountine(IEnumerator steps) => _core == null ? null : _core.StartCoroutine(steps);

    public void StopCoroutines(Coroutine? coroutine)
    {
        if (_core != null)
            _core.StopCoroutine(coroutine);
    }

    public void StopAllCoroutines()
    {
        if (_core != null)
            _core.StopAllCoroutines();
    }

    /// <param name="seconds">In game time.</param>
    public void WaitForSeconds(float seconds, Action? callback) => StartCorountine(PlayCutscene(seconds, callback));

    /// <summary>Waits for some seconds of game time, then calls back.</summary>
    public IEnumerator PlayCutscene(float seconds, Action? callback = null)
    {
        yield return new WaitForSeconds(seconds);
        callback?.Invoke();
    }
}
