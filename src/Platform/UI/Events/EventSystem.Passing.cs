namespace Platform;

public sealed partial class EventSystem
{
    /// <summary>
    /// Hands an event on to the first object below this one that handles its kind. A press is released there too, wherever the
    /// pointer is by then.
    /// </summary>
    public void PassBelow(SceneObject from, UiEventKind kind, PointerEvent eventData)
    {
        // Each call has its own list, since the next object may hand the event on too.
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

    /// <summary>Releases what was pressed, and all that heard of the press but not of its release.</summary>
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
