using System.Collections;

namespace Platform;

/// <summary>The running frame tasks of all components, in the order in which they were started.</summary>
internal sealed class FrameTasks(GameClock clock)
{
    private readonly List<FrameTask> _tasks = [];

    public FrameTask Start(Component owner, IEnumerator steps)
    {
        var task = new FrameTask(owner, steps, clock);
        if (owner.IsLeaving || !owner.SceneObject.ActiveInHierarchy)
        {
            GameConsole.Error($"A task cannot start on {owner.Name}: the object is not active.");
            task.Stop();
            return task;
        }

        owner.HasTasks = true;
        _tasks.Add(task);
        task.Move();
        return task;
    }

    public void Stop(Component owner, IEnumerator steps)
    {
        foreach (var task in _tasks)
        {
            if (task.Owner == owner && task.FirstSteps == steps)
            {
                task.Stop();
                return;
            }
        }
    }

    public void StopAll(Component owner)
    {
        if (!owner.HasTasks)
            return;

        owner.HasTasks = false;
        for (var i = 0; i < _tasks.Count; i++)
        {
            if (ReferenceEquals(_tasks[i].Owner, owner))
                _tasks[i].Stop();
        }
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _tasks.Count;
        for (var i = 0; i < count; i++)
            _tasks[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            _tasks.RemoveAll(static task => task.IsDone);
    }
}
