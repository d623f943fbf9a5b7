namespace Platform;

/// <summary>Turns pointers and keys into events of the screens' components. Main thread only.</summary>
public sealed partial class EventSystem
{
    private readonly UiEvent _plainEvent = new();

    /// <summary>The control that keys go to, or none.</summary>
    public SceneObject? SelectedObject { get; private set; }

    /// <summary>Pixels that a pressed pointer may move before it drags.</summary>
    public float DragThreshold { get; set; } = 10;

    /// <summary>Lists all that lies under a pointer, nearest first.</summary>
    public void HitAll(PointerEvent eventData, List<Hit> hits) => HitAll(eventData.Position, hits);

    public void HitAll(Vector2 screenPoint, List<Hit> hits)
    {
        hits.Clear();
        var canvases = Engine.Current.Ui.Canvases;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].IsInWindow)
                canvases[i].AddHits(screenPoint, hits);
        }
    }

    /// <summary>Whether some screen takes a press at that place.</summary>
    public bool IsCovered(Vector2 screenPoint)
    {
        HitAll(screenPoint, _hits);
        return _hits.Count > 0;
    }

    /// <summary>Makes an object the one that keys go to.</summary>
    public void Select(SceneObject? target)
    {
        if (target == SelectedObject)
            return;

        var old = SelectedObject;
        SelectedObject = target;
        _plainEvent.Renew();
        Send(UiEventKind.Deselect, old, _plainEvent);
        _plainEvent.Renew();
        Send(UiEventKind.Select, target, _plainEvent);
    }

    /// <summary>Sends an event to the components of one object; true when one of them handles that kind.</summary>
    public bool Send(UiEventKind kind, SceneObject? target, UiEvent eventData)
    {
        if (target == null || !target.ActiveInHierarchy)
            return false;

        var isHandled = false;
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsActiveAndEnabled || !HandlerCalls.Handles(component, kind))
                continue;

            isHandled = true;
            try
            {
                HandlerCalls.Call(component, kind, eventData);
            }
            catch (Exception exception)
            {
                GameConsole.Exception(exception);
            }
        }

        return isHandled;
    }

    /// <summary>The nearest object with a handler of that kind: the given one or one above it.</summary>
    public static SceneObject? FindHandler(UiEventKind kind, SceneObject? start)
    {
        if (start == null)
            return null;

        for (var place = start.Transform; place != null; place = place.Parent)
        {
            var components = place.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i].IsActiveAndEnabled && HandlerCalls.Handles(components[i], kind))
                    return place.SceneObject;
            }
        }

        return null;
    }
}
