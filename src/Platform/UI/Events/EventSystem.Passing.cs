namespace Platform;

public sealed partial class EventSystem
{
    /// <summary>
    /// Passes an event on to the next object behind the given one that is under the pointer and handles this kind of event. An object that
    /// receives a press this way also receives the release, wherever the pointer is then.
    /// </summary>
    public void PassBelow(SceneObject from, UiEventKind kind, PointerEvent eventData)
    {
        // Each call needs its own list, since the next object may pass the event on as well.
        var hits = new List<Hit>();
        HitAll(eventData, hits);
        var own = hits.FindIndex(hit => hit.SceneObject == from);
        for (var i = own + 1; own >= 0 && i < hits.Count; i++)
        {
            var target = hits[i].SceneObject!;
            eventData.CurrentHit = hits[i];
            if (!Send(kind, target, eventData))
                continue;

            if (kind == UiEventKind.PointerDown)
                eventData.PassedPresses.Add(target);
            else if (kind == UiEventKind.PointerUp)
                eventData.PassedPresses.Remove(target);
            return;
        }
    }

    /// <summary>Sends the release to the pressed object, and to all objects to which the press was passed on.</summary>
    private void ReleasePress(PointerEvent pointer)
    {
        Send(UiEventKind.PointerUp, pointer.PressedObject, pointer);
        var passed = pointer.PassedPresses;
        while (passed.Count > 0)
        {
            var target = passed[^1];
            passed.RemoveAt(passed.Count - 1);
            Send(UiEventKind.PointerUp, target, pointer);
        }
    }
}
