using System.Collections;

namespace Platform;

/// <summary>The running coroutines of all components, in the order in which they were started.</summary>
internal sealed class CoroutineList(GameClock clock)
{
    private readonly List<Coroutine> _coroutines = [];
    private readonly Dictionary<IEnumerator, Coroutine> _coroutinesBySteps = new(ReferenceEqualityComparer.Instance);

    public Coroutine Start(Component owner, IEnumerator routine)
    {
        MainThread.Assert();
        ArgumentNullException.ThrowIfNull(routine);
        var coroutine = new Coroutine(owner, routine, clock);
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

    public void Stop(Component owner, IEnumerator routine)
    {
        if (_coroutinesBySteps.TryGetValue(routine, out var coroutine) && coroutine.Owner == owner)
            coroutine.Stop();
    }

    public void StopAll(Component owner)
    {
        var coroutine = owner.NewestCoroutine;
        while (coroutine?.OlderSibling != null)
            coroutine = coroutine.OlderSibling;
        for (; coroutine != null; coroutine = coroutine.NewerSibling)
            coroutine.Stop();
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _coroutines.Count;
        for (var i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            RemoveDoneCoroutines();
    }

    private void Add(Coroutine coroutine)
    {
        _coroutines.Add(coroutine);
        _coroutinesBySteps[coroutine.RootEnumerator] = coroutine;
        var owner = coroutine.Owner;
        coroutine.OlderSibling = owner.NewestCoroutine;
        if (owner.NewestCoroutine != null)
            owner.NewestCoroutine.NewerSibling = coroutine;
        owner.NewestCoroutine = coroutine;
    }

    private void RemoveDoneCoroutines()
    {
        var keptCount = 0;
        for (var i = 0; i < _coroutines.Count; i++)
        {
            if (_coroutines[i].IsDone)
                Unlink(_coroutines[i]);
            else
                _coroutines[keptCount++] = _coroutines[i];
        }

        _coroutines.RemoveRange(keptCount, _coroutines.Count - keptCount);
    }

    private void Unlink(Coroutine coroutine)
    {
        if (_coroutinesBySteps.GetValueOrDefault(coroutine.RootEnumerator) == coroutine)
            _coroutinesBySteps.Remove(coroutine.RootEnumerator);
        if (coroutine.OlderSibling != null)
            coroutine.OlderSibling.NewerSibling = coroutine.NewerSibling;
        if (coroutine.NewerSibling != null)
            coroutine.NewerSibling.OlderSibling = coroutine.OlderSibling;
        else
            coroutine.Owner.NewestCoroutine = coroutine.OlderSibling;

        // Code that holds a reference to the finished coroutine must not keep the other coroutines alive.
        coroutine.OlderSibling = coroutine.NewerSibling = null;
    }
}
