namespace Platform;

/// <summary>Converts pointer and keyboard input to events for UI components. Main thread only.</summary>
public sealed partial class EventSystem
{
    private readonly UiEvent _plainEvent = new();

    /// <summary>The object that receives keyboard events, or null.</summary>
    public SceneObject? SelectedObject { get; private set; }

    /// <summary>Distance in pixels that a pressed pointer must move to start a drag.</summary>
    public float DragThreshold { get; set; } = 10;

    /// <summary>Lists the graphics under a pointer, front to back.</summary>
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

    /// <summary>Whether the UI would receive a press at a position.</summary>
    public bool IsCovered(Vector2 screenPoint)
    {
        HitAll(screenPoint, _hits);
        return _hits.Count > 0;
    }

    /// <summary>Selects the object that receives keyboard events; null for none.</summary>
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

    /// <summary>Sends an event to the components of one object. Returns whether any of them handles this kind of event.</summary>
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

    /// <summary>
    /// Returns the nearest object that handles a kind of event: the given object or one of its parents. Null if there is none.
    /// </summary>
    public static SceneObject? FindHandler(UiEventKind kind, SceneObject? start)
    {
        if (start == null)
            return null;

        for (var transform = start.Transform; transform != null; transform = transform.Parent)
        {
            var components = transform.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i].IsActiveAndEnabled && HandlerCalls.Handles(components[i], kind))
                    return transform.SceneObject;
            }
        }

        return null;
    }
}
