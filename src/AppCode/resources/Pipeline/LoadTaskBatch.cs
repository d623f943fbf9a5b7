using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>The requests that are ready to load: a queue for each priority, and one load for all requests of a path.</summary>
public sealed partial class LoadTaskBatch
{
    private readonly Queue<TaskState>[] _taskFlow = [new(), new(), new()];
    private readonly Dictionary<string, TaskSetState> _taskSets = [];

    /// <summary>Queues a request, or lets the queued or running load of its path serve it too.</summary>
    /// <param name="isUpRICType">Whether the item is cached already and gets a richer content.</param>
    public void PushTask(LoadParam loadParam, bool isUpRICType = false)
    {
        if (!_taskSets.TryGetValue(loadParam.resPath, out var set))
        {
            var task = new TaskState(loadParam, isUpRICType);
            _taskFlow[(int)loadParam.loadPrior].Enqueue(task);
            _taskSets.Add(loadParam.resPath, new TaskSetState(task));
            return;
        }

        set.Requests.Add(loadParam);
        set.NeedsCache |= loadParam.isNeedCache;
        if (loadParam.ricType <= set.RichestType)
            return;

        GameLogger.Warning(
            "<color=red> {0} need up RICType({1}->{2}) </color>",
            loadParam.resPath, (int)set.RichestType, (int)loadParam.ricType);
        set.RichestType = loadParam.ricType;
    }

    /// <summary>Takes the next task in the order of priority and time; none when all queues are empty.</summary>
    public TaskInfo? PopTask()
    {
        foreach (var queue in _taskFlow)
        {
            while (queue.TryDequeue(out var task))
            {
                if (!task.IsWanted)
                    continue;

                task.IsTaken = true;
                return new TaskInfo(task.Request, task.IsUpgrade);
            }
        }

        return null;
    }

    /// <summary>The richest content that the path's requests want.</summary>
    public RIContentType GetCurUpestRICType(string resPath)
    {
        if (_taskSets.TryGetValue(resPath, out var set))
            return set.RichestType;

        GameLogger.Error("{0} not exist in TaskSetState!, return RIContentType.RICT_UNDEFINE", resPath);
        return RIContentType.RICT_UNDEFINE;
    }

    /// <summary>Takes out all requests of a path.</summary>
    public TaskSetInfo PopTaskSetState(string resPath)
    {
        if (_taskSets.Remove(resPath, out var set))
            return new TaskSetInfo(set.NeedsCache, set.Requests);

        GameLogger.Warning("exist not in TaskSet task({0})", resPath);
        return default;
    }

    /// <summary>A task as the loader slots get it.</summary>
    public sealed record TaskInfo(LoadParam loadParam, bool isUpRICTypeLoad);

    /// <summary>What a finished load has to serve; the list is none without a load.</summary>
    public readonly record struct TaskSetInfo(bool isNeedCache, List<LoadParam>? reqs);

    private sealed class TaskState(LoadParam loadParam, bool isUpRICTypeLoad)
    {
        public readonly LoadParam Request = loadParam;
        public readonly bool IsUpgrade = isUpRICTypeLoad;

        /// <summary>False once cancelled.</summary>
        public bool IsWanted = true;

        /// <summary>Whether a slot has taken the task.</summary>
        public bool IsTaken;
    }

    private sealed class TaskSetState(TaskState task)
    {
        public readonly TaskState Task = task;
        public readonly List<LoadParam> Requests = [task.Request];
        public RIContentType RichestType = task.Request.ricType;
        public bool NeedsCache = task.Request.isNeedCache;
    }
}
