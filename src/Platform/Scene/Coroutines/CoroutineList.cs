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
        coroutine.Resume();
        return coroutine;
    }

    public void Stop(Component owner, IEnumerator routine)
    {
        var coroutine = _coroutines.FindLast(coroutine => coroutine.RootEnumerator == routine);
        if (coroutine != null && coroutine.Owner == owner)
            coroutine.Stop();
    }

    public void StopAll(Component owner)
    {
        // Not foreach, since a coroutine may start others while it is stopped.
        for (var i = 0; i < _coroutines.Count; i++)
        {
            if (_coroutines[i].Owner == owner)
                _coroutines[i].Stop();
        }
    }

    public void Resume(bool atEndOfFrame)
    {
        var count = _coroutines.Count;
        for (var i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady(atEndOfFrame);

        if (atEndOfFrame)
            _coroutines.RemoveAll(static coroutine => coroutine.IsDone);
    }
}
