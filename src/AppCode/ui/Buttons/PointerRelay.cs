/// <summary>Hands pointer events on to what lies below.</summary>
internal static class PointerRelay
{
    /// <summary>Sends the event to the first object below this one that handles its kind.</summary>
    public static void PassBelow(SceneObject from, UiEventKind kind, PointerEvent eventData)
    {
        // Each call has its own list, since the next object may hand the event on too.
        var hits = new List<Hit>();
        var events = Engine.Current.Ui.Events;
        events.HitAll(eventData, hits);
        var own = hits.FindIndex(hit => hit.SceneObject == from);
        for (var i = own + 1; own >= 0 && i < hits.Count; i++)
        {
            eventData.CurrentHit = hits[i];
            if (events.Send(kind, hits[i].SceneObject, eventData))
                return;
        }
    }
}
