using GameEngine.Utils;

namespace GameEngine.ResNS;

public sealed partial class LoadTaskBatch
{
    public bool HasRequest(string resPath, ResManager.LoadFinished? onLoaded) =>
        _taskSets.TryGetValue(resPath, out var set) && set.Requests.Exists(request => request.onLoaded == onLoaded);

    /// <summary>
    /// Removes a callback's requests and returns their number. Drops the load if it hasn't started and no requests are left.
    /// </summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        if (!_taskSets.TryGetValue(resPath, out var set))
        {
            GameLogger.Warning("CancelTask not in Task!({0}:{1})", resPath, onLoaded);
            return 0;
        }

        var before = set.Requests.Count;
        var removed = set.Requests.RemoveAll(request => request.onLoaded == onLoaded);
        if (set.Requests.Count == 0)
            Drop(resPath, set);

        if (removed == 0)
            GameLogger.Warning("CancelTask not in TaskData!({0}:{1} - {2}/{3})", resPath, onLoaded, before, removed);
        else if (removed > 1)
            GameLogger.Warning("CancelTask cancel {0}TaskData!({1}:{2})", removed, resPath, onLoaded);
        return removed;
    }

    /// <summary>
    /// Cancels a load that hasn't started, if only this callback waits for it. Returns the number of canceled loads, 0 or 1.
    /// </summary>
    public int CancelWaitTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        if (!_taskSets.TryGetValue(resPath, out var set) || set.Task.IsTaken
            || set.Requests.Exists(request => request.onLoaded != onLoaded))
        {
            return 0;
        }

        set.Requests.Clear();
        Drop(resPath, set);
        return 1;
    }

    /// <summary>Removes all requests, so that the running loads end without callbacks.</summary>
    public void Silence()
    {
        foreach (var set in _taskSets.Values)
            set.Requests.Clear();
    }

    private void Drop(string resPath, TaskSetState set)
    {
        set.Task.IsWanted = false;

        // A running load still needs its request set when it ends.
        if (!set.Task.IsTaken)
            _taskSets.Remove(resPath);
        ResUpRICTLoadHelper.Instance().EndUpRICTLoadTask(resPath);
    }
}
