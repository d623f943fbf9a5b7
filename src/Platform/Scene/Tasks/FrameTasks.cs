using System.Collections;

namespace Platform;

/// <summary>The running coroutines of all components, in the order in which they were started.</summary>
internal sealed class FrameTasks(GameClock clock)
{
    private readonly List<FrameTask> _tasks = [];
    private readonly Dictionary<IEnumerator, FrameTask> _tasksBySteps = new(ReferenceEqualityComparer.Instance);

    public FrameTask Start(Component owner, IEnumerator steps)
    {
        MainThread.Assert();
        ArgumentNullException.ThrowIfNull(steps);
        var task = new FrameTask(owner, steps, clock);
        if (owner.IsDestroying || !owner.SceneObject.ActiveInHierarchy)
        {
            GameConsole.Error($"A task cannot start on {owner.Name}: the object is not active.");
            task.Stop();
            return task;
        }

        Add(task);
        task.Resume();
        return task;
    }

    public void Stop(Component owner, IEnumerator steps)
    {
        if (_tasksBySteps.TryGetValue(steps, out var task) && task.Owner == owner)
            task.Stop();
    }

    public void StopAll(Component owner)
    {
        var task = owner.LastTask;
        while (task?.Older != null)
            task = task.Older;
        for (; task != null; task = task.Newer)
            task.Stop();
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _tasks.Count;
        for (var i = 0; i < count; i++)
            _tasks[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            RemoveDone();
    }

    private void Add(FrameTask task)
    {
        _tasks.Add(task);
        _tasksBySteps[task.FirstSteps] = task;
        var owner = task.Owner;
        task.Older = owner.LastTask;
        if (owner.LastTask != null)
            owner.LastTask.Newer = task;
        owner.LastTask = task;
    }

    private void RemoveDone()
    {
        var keptCount = 0;
        for (var i = 0; i < _tasks.Count; i++)
        {
            if (_tasks[i].IsDone)
                Forget(_tasks[i]);
            else
                _tasks[keptCount++] = _tasks[i];
        }

        _tasks.RemoveRange(keptCount, _tasks.Count - keptCount);
    }

    private void Forget(FrameTask task)
    {
        if (_tasksBySteps.GetValueOrDefault(task.FirstSteps) == task)
            _tasksBySteps.Remove(task.FirstSteps);
        if (task.Older != null)
            task.Older.Newer = task.Newer;
        if (task.Newer != null)
            task.Newer.Older = task.Older;
        else
            task.Owner.LastTask = task.Older;

        // Code that holds a reference to the finished coroutine must not keep the other coroutines alive.
        task.Older = task.Newer = null;
    }
}
