using System.Collections;
using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>Runs tasks for objects that are no components, on one runner that outlives scene changes.</summary>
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

    /// <summary>The one host of the running engine.</summary>
    public static CoroutineMgr instance =>
        s_instance?._engine == Engine.Current ? s_instance : s_instance = new CoroutineMgr();

    /// <summary>Starts a task; none when the runner is gone.</summary>
    public FrameTask? StartCorountine(IEnumerator task) => _core == null ? null : _core.StartTask(task);

    public void StopCoroutines(FrameTask? task)
    {
        if (_core != null)
            _core.StopTask(task);
    }

    public void StopAllCoroutines()
    {
        if (_core != null)
            _core.StopAllTasks();
    }

    /// <param name="seconds">Game time.</param>
    public void WaitForSeconds(float seconds, Action? callback) => StartCorountine(PlayCutscene(seconds, callback));

    /// <summary>A task that waits for seconds of game time, then calls.</summary>
    public IEnumerator PlayCutscene(float seconds, Action? callback = null)
    {
        yield return new WaitSeconds(seconds);
        callback?.Invoke();
    }
}
