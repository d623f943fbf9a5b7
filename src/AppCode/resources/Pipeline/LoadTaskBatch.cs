using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// The requests whose resources are ready to load, in one queue per priority. Requests for the same resource share one load.
/// </summary>
public sealed class LoadTaskBatch
{
    private readonly Queue<TaskState>[] _queuesByPriority = [new(), new(), new()];
    private readonly Dictionary<string, TaskSetState> _taskSets = [];

    /// <summary>Queues a request. If the resource is already queued or loading, the request joins that load.</summary>
    /// <param name="isUpRICType">Whether the item is cached already and only needs a higher type of content.</param>
    public void PushTask(LoadParam loadParam, bool isUpRICType = false)
    {
        if (!_taskSets.TryGetValue(loadParam.resPath, out var set))
        {
            var task = new TaskState(loadParam, isUpRICType);
            _queuesByPriority[(int)loadParam.loadPrior].Enqueue(task);
            _taskSets.Add(loadParam.resPath, new TaskSetState(task));
            return;
        }

        set.Requests.Add(loadParam);
        set.NeedsCache |= loadParam.isNeedCache;
        if (loadParam.ricType <= set.HighestContentType)
            return;

        GameLogger.Warning(
            "<color=red> {0} need up RICType({1}->{2}) </color>",
            loadParam.resPath, (int)set.HighestContentType, (int)loadParam.ricType);
        set.HighestContentType = loadParam.ricType;
    }

    /// <summary>Returns the next task by priority and age, or null if all queues are empty.</summary>
    public TaskInfo? PopTask()
    {
        foreach (var queue in _queuesByPriority)
        {
            while (queue.TryDequeue(out var task))
            {
                if (!task.IsActive)
                    continue;

                task.IsStarted = true;
                return new TaskInfo(task.Request, task.IsContentUpgrade);
            }
        }

        return null;
    }

    /// <summary>The highest content type that the requests for a resource need.</summary>
    public RIContentType GetCurUpestRICType(string resPath)
    {
        if (_taskSets.TryGetValue(resPath, out var set))
            return set.HighestContentType;

        GameLogger.Error("{0} not exist in TaskSetState!, return RIContentType.RICT_UNDEFINE", resPath);
        return RIContentType.RICT_UNDEFINE;
    }

    /// <summary>Removes and returns all requests for a resource.</summary>
    public TaskSetInfo PopTaskSetState(string resPath)
    {
        if (_taskSets.Remove(resPath, out var set))
            return new TaskSetInfo(set.NeedsCache, set.Requests);

        GameLogger.Warning("exist not in TaskSet task({0})", resPath);
        return default;
    }

    public bool HasRequest(string resPath, ResManager.LoadFinished? onLoaded) =>
        _taskSets.TryGetValue(resPath, out var set) && set.Requests.Exists(request => request.onLoaded == onLoaded);

    /// <summary>
    /// Removes the requests with this path and callback, and returns their number. Drops the load if it hasn't started and no requests are
    /// left.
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
            DropTask(resPath, set);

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
        if (!_taskSets.TryGetValue(resPath, out var set) || set.LoadTask.IsStarted
            || set.Requests.Exists(request => request.onLoaded != onLoaded))
        {
            return 0;
        }

        set.Requests.Clear();
        DropTask(resPath, set);
        return 1;
    }

    /// <summary>Removes all requests so that the running loads end without callbacks.</summary>
    public void RemoveAllRequests()
    {
        foreach (var set in _taskSets.Values)
            set.Requests.Clear();
    }

    private void DropTask(string resPath, TaskSetState set)
    {
        set.LoadTask.IsActive = false;

        // A running load still needs its request set when it ends.
        if (!set.LoadTask.IsStarted)
            _taskSets.Remove(resPath);
        ResUpRICTLoadHelper.Instance().EndUpRICTLoadTask(resPath);
    }

    /// <summary>A task for a loader slot.</summary>
    public sealed record TaskInfo(LoadParam loadParam, bool isUpRICTypeLoad);

    /// <summary>The requests that a finished load has to answer; null if there was no such load.</summary>
    public readonly record struct TaskSetInfo(bool isNeedCache, List<LoadParam>? reqs);

    private sealed class TaskState(LoadParam loadParam, bool isUpRICTypeLoad)
    {
        public readonly LoadParam Request = loadParam;
        public readonly bool IsContentUpgrade = isUpRICTypeLoad;

        /// <summary>False once the task is canceled.</summary>
        public bool IsActive = true;

        /// <summary>Whether a slot has started the task.</summary>
        public bool IsStarted;
    }

    private sealed class TaskSetState(TaskState task)
    {
        public readonly TaskState LoadTask = task;
        public readonly List<LoadParam> Requests = [task.Request];
        public RIContentType HighestContentType = task.Request.ricType;
        public bool NeedsCache = task.Request.isNeedCache;
    }
}
