using System.Collections;

namespace Platform;

/// <summary>The running coroutines of all components, in the order in which they were started.</summary>
internal sealed class CoroutineList(GameClock clock)
{
    private readonly List<Coroutine> _coroutines = [];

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

        _coroutines.Add(coroutine);
        (owner.Coroutines ??= []).Add(coroutine);
        coroutine.Resume();
        return coroutine;
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _coroutines.Count;
        for (var i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            RemoveDoneCoroutines();
    }

    private void RemoveDoneCoroutines()
    {
        foreach (var coroutine in _coroutines)
        {
            if (coroutine.IsDone)
                coroutine.Owner.Coroutines!.RemoveByReference(coroutine);
        }

        _coroutines.RemoveAll(static coroutine => coroutine.IsDone);
    }
}
