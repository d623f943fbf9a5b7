namespace Platform;

/// <summary>Converts pointer and keyboard input to events for UI components. Main thread only.</summary>
public sealed partial class EventSystem
{
    /// <summary>Maximum seconds between the presses of a double click.</summary>
    private const float DoubleClickTime = 0.5f;

    /// <summary>Limit for a third click if the clicked object has disappeared: a slower one is meant for what is there now.</summary>
    private const float DoubleClickTimeAfterRemoval = 0.25f;

    /// <summary>
    /// Longer frames count only as this many seconds between clicks, since the player can't see yet what the first click has opened.
    /// </summary>
    private const float MaxFrameSeconds = 0.1f;

    /// <summary>
    /// Maximum distance between the taps of a double tap, relative to the window's height. Fingers are less precise than the mouse.
    /// </summary>
    private const float DoubleTapTolerance = 1 / 24f;

    private readonly UIEvent _sharedEvent = new();
    private float _secondsSinceClick = DoubleClickTime;
    private float _doubleClickLimit = DoubleClickTime;
    private Vector2 _firstClickPosition;
    private SceneObject? _firstClickTarget;

    /// <summary>Position of the last click on the object of the first one.</summary>
    private Vector2 _lastClickPosition;

    private bool _isStrayClick;

    /// <summary>The object that receives keyboard events, or null.</summary>
    public SceneObject? SelectedObject { get; private set; }

    /// <summary>Distance in pixels that a pressed pointer must move to start a drag.</summary>
    public float DragThreshold { get; set; } = 10;

    /// <summary>Whether the second press of a double click is ignored if it would hit a different object than the first.</summary>
    public bool IgnoresStraySecondClicks { get; set; }

    /// <summary>Whether the current press or click of the left button follows the previous one in quick succession.</summary>
    public bool IsSecondClick { get; private set; }

    /// <summary>Lists the graphics under a pointer, front to back.</summary>
    public void Raycast(PointerEvent eventData, List<GraphicHit> hits) => Raycast(eventData.Position, hits);

    public void Raycast(Vector2 screenPoint, List<GraphicHit> hits)
    {
        hits.Clear();
        var canvases = Engine.Current.UI.Canvases;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].IsInWindow)
                canvases[i].AddHits(screenPoint, hits);
        }
    }

    /// <summary>Whether the UI would receive a press at a position.</summary>
    public bool IsOverUI(Vector2 screenPoint)
    {
        Raycast(screenPoint, _hits);
        return _hits.Count > 0;
    }

    /// <summary>Selects the object that receives keyboard events; null for none.</summary>
    public void Select(SceneObject? target)
    {
        if (target == SelectedObject)
            return;

        var old = SelectedObject;
        SelectedObject = target;
        _sharedEvent.Reset();
        Send(UIEventKind.Deselect, old, _sharedEvent);
        _sharedEvent.Reset();
        Send(UIEventKind.Select, target, _sharedEvent);
    }

    /// <summary>Sends an event to the components of one object. Returns whether any of them handles this kind of event.</summary>
    public bool Send(UIEventKind kind, SceneObject? target, UIEvent eventData)
    {
        if (target == null || !target.ActiveInHierarchy)
            return false;

        var isHandled = false;
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsActiveAndEnabled || !UIEventDispatcher.Handles(component, kind))
                continue;

            isHandled = true;
            try
            {
                UIEventDispatcher.Call(component, kind, eventData);
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }

        return isHandled;
    }

    /// <summary>
    /// Returns the nearest object that handles a kind of event: the given object or one of its parents. Null if there is none.
    /// </summary>
    public static SceneObject? FindHandler(UIEventKind kind, SceneObject? start)
    {
        if (start == null)
            return null;

        for (var transform = start.Transform; transform != null; transform = transform.Parent)
        {
            var components = transform.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i].IsActiveAndEnabled && UIEventDispatcher.Handles(components[i], kind))
                    return transform.SceneObject;
            }
        }

        return null;
    }

    /// <summary>
    /// Passes an event on to the next object under the pointer, behind the given one, that handles this kind of event. An object that
    /// receives a press this way also receives the release, even if the pointer has moved away.
    /// </summary>
    public void PassThrough(SceneObject from, UIEventKind kind, PointerEvent eventData)
    {
        // Each call needs its own list, since the next object may pass the event on as well.
        var hits = new List<GraphicHit>();
        Raycast(eventData, hits);
        var fromIndex = hits.FindIndex(hit => hit.SceneObject == from);
        for (var i = fromIndex + 1; fromIndex >= 0 && i < hits.Count; i++)
        {
            var target = hits[i].SceneObject!;
            eventData.CurrentHit = hits[i];
            if (!Send(kind, target, eventData))
                continue;

            if (kind == UIEventKind.PointerDown)
                eventData.PendingReleaseTargets.Add(target);
            else if (kind == UIEventKind.PointerUp)
                eventData.PendingReleaseTargets.Remove(target);
            return;
        }
    }

    /// <summary>Makes the next press a first click, even if it follows in quick succession.</summary>
    public void EndDoubleClick() => _secondsSinceClick = DoubleClickTime;

    private void TrackDoubleClicks(GameInput input)
    {
        _isStrayClick = false;
        _secondsSinceClick += Math.Min(Engine.Current.Clock.UnscaledDeltaTime, MaxFrameSeconds);

        // Scrolling or zooming between two clicks separates them.
        if (input.ScrollDelta != Vector2.Zero || input.Touches.Count > 1)
            EndDoubleClick();
        if (!input.WasButtonPressed(0))
        {
            IsSecondClick &= input.IsButtonHeld(0) || input.WasButtonReleased(0);
            return;
        }

        var position = input.PointerPosition;
        var target = FindPressTarget(position);
        var isSameTarget = ReferenceEquals(target, _firstClickTarget);
        var tolerance = input.Touches.Count > 0 ? Engine.Current.Window.Height * DoubleTapTolerance : DragThreshold;

        // On the same UI object, the distance doesn't matter, because the hand may shake.
        var isNear = (isSameTarget && target != null) || Vector2.Distance(position, _firstClickPosition) < tolerance
            || Vector2.Distance(position, _lastClickPosition) < tolerance;

        // All further clicks in quick succession still belong to the object of the first one. But if that is still there, a click beside it
        // is meant for another object.
        IsSecondClick = isNear && _secondsSinceClick < _doubleClickLimit
            && (isSameTarget || !ReferenceEquals(FindPressTarget(_firstClickPosition), _firstClickTarget));
        _isStrayClick = IgnoresStraySecondClicks && IsSecondClick && !isSameTarget;
        _doubleClickLimit = IsSecondClick && _firstClickTarget is { ActiveInHierarchy: false } ? DoubleClickTimeAfterRemoval : DoubleClickTime;
        _secondsSinceClick = 0;
        if (!IsSecondClick)
            (_firstClickPosition, _firstClickTarget) = (position, target);
        if (!IsSecondClick || isSameTarget)
            _lastClickPosition = position;
    }

    /// <summary>Returns the object that would receive a press at a position, or the top one if none would. Null if there is no UI.</summary>
    private SceneObject? FindPressTarget(Vector2 screenPoint)
    {
        var top = FindTopHit(screenPoint).SceneObject;
        var target = FindHandler(UIEventKind.PointerDown, top);
        if (target == null)
            target = FindHandler(UIEventKind.PointerClick, top);
        return target != null ? target : top;
    }

    /// <summary>Sends the release to the pressed object, and to all objects to which the press was passed on.</summary>
    private void SendRelease(PointerEvent pointer)
    {
        Send(UIEventKind.PointerUp, pointer.PressedObject, pointer);
        var passed = pointer.PendingReleaseTargets;
        while (passed.Count > 0)
        {
            var target = passed[^1];
            passed.RemoveAt(passed.Count - 1);
            Send(UIEventKind.PointerUp, target, pointer);
        }
    }

    private void ProcessKeys(GameInput input)
    {
        if (SelectedObject == null)
            return;

        foreach (ref readonly var stroke in input.KeyStrokes)
        {
            _sharedEvent.Reset();
            switch (stroke.Key)
            {
                // A held arrow key moves the selection repeatedly, but Return presses a button only once.
                case Key.Return when !stroke.IsRepeat:
                    Send(UIEventKind.Submit, SelectedObject, _sharedEvent);
                    break;
                case Key.Escape:
                    Send(UIEventKind.Cancel, SelectedObject, _sharedEvent);
                    break;
                case Key.Left or Key.Right or Key.Up or Key.Down:
                    Send(UIEventKind.Move, SelectedObject, new MoveEvent(GetMoveDirection(stroke.Key)));
                    break;
            }
        }
    }

    private static MoveDirection GetMoveDirection(Key key) => key switch
    {
        Key.Left => MoveDirection.Left,
        Key.Right => MoveDirection.Right,
        Key.Up => MoveDirection.Up,
        _ => MoveDirection.Down,
    };
}
