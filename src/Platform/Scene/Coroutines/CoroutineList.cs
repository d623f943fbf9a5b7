using System.Collections;

namespace Platform;

/// <summary>The running coroutines of all components, in the order in which they were started.</summary>
internal sealed class CoroutineList(GameClock clock)
{
    private readonly List<Coroutine> _coroutines = [];
    private readonly Dictionary<IEnumerator, Coroutine> _coroutinesBySteps = new(ReferenceEqualityComparer.Instance);

    public Coroutine Start(Component owner, IEnumerator steps)
    {
        MainThread.Assert();
        ArgumentNullException.ThrowIfNull(steps);
        var coroutine = new Coroutine(owner, steps, clock);
        if (owner.IsDestroying || !owner.SceneObject.ActiveInHierarchy)
        {
            GameConsole.Error($"A coroutine cannot start on {owner.Name}: the object is not active.");
            coroutine.Stop();
            return coroutine;
        }

        Add(coroutine);
        coroutine.Resume();
        return coroutine;
    }

    public void Stop(Component owner, IEnumerator steps)
    {
        if (_coroutinesBySteps.TryGetValue(steps, out var coroutine) && coroutine.Owner == owner)
            coroutine.Stop();
    }

    public void StopAll(Component owner)
    {
        var coroutine = owner.LastCoroutine;
        while (coroutine?.Older != null)
            coroutine = coroutine.Older;
        for (; coroutine != null; coroutine = coroutine.Newer)
            coroutine.Stop();
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _coroutines.Count;
        for (var i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            RemoveDone();
    }

    private void Add(Coroutine coroutine)
    {
        _coroutines.Add(coroutine);
        _coroutinesBySteps[coroutine.FirstSteps] = coroutine;
        var owner = coroutine.Owner;
        coroutine.Older = owner.LastCoroutine;
        if (owner.LastCoroutine != null)
            owner.LastCoroutine.Newer = coroutine;
        owner.LastCoroutine = coroutine;
    }

    private void RemoveDone()
    {
        var keptCount = 0;
        for (var i = 0; i < _coroutines.Count; i++)
        {
            if (_coroutines[i].IsDone)
                Forget(_coroutines[i]);
            else
                _coroutines[keptCount++] = _coroutines[i];
        }

        _coroutines.RemoveRange(keptCount, _coroutines.Count - keptCount);
    }

    private void Forget(Coroutine coroutine)
    {
        if (_coroutinesBySteps.GetValueOrDefault(coroutine.FirstSteps) == coroutine)
            _coroutinesBySteps.Remove(coroutine.FirstSteps);
        if (coroutine.Older != null)
            coroutine.Older.Newer = coroutine.Newer;
        if (coroutine.Newer != null)
            coroutine.Newer.Older = coroutine.Older;
        else
            coroutine.Owner.LastCoroutine = coroutine.Older;

        // Code that holds a reference to the finished coroutine must not keep the other coroutines alive.
        coroutine.Older = coroutine.Newer = null;
    }
}
