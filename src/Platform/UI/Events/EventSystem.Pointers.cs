namespace Platform;

public sealed partial class EventSystem
{
    private readonly List<GraphicHit> _hits = [];
    private readonly List<SceneObject> _hoverPath = [];
    private readonly PointerEvent[] _mousePointers = [new() { Button = 0 }, new() { Button = 1 }, new() { Button = 2 }];
    private readonly Dictionary<long, PointerEvent> _fingerPointers = [];

    /// <summary>Whether a finger that is still down has pressed an element that can be dragged, such as a list.</summary>
    internal bool HasFingerOnDraggable
    {
        get
        {
            foreach (var pointer in _fingerPointers.Values)
            {
                if (pointer.DraggedObject != null)
                    return true;
            }

            return false;
        }
    }

    /// <summary>Sends all events of the current frame.</summary>
    internal void ProcessInput(GameInput input)
    {
        // The window also reports the first finger as the mouse, so this detects double taps, too.
        TrackDoubleClicks(input);
        if (input.Touches.Count > 0)
            ProcessTouches(input);
        else
            ProcessMouse(input);
        ProcessKeys(input);
    }

    private void ProcessMouse(GameInput input)
    {
        var hit = input.IsPointerInside ? FindTopHit(input.PointerPosition) : default;
        for (var button = 0; button < _mousePointers.Length; button++)
        {
            var pointer = _mousePointers[button];
            MovePointer(pointer, input.PointerPosition, hit);
            if (button == 0)
                UpdateHover(pointer, hit.SceneObject);
            ProcessPress(pointer, input.WasButtonPressed(button), input.WasButtonReleased(button));
        }

        if (input.ScrollDelta == Vector2.Zero)
            return;

        var wheel = _mousePointers[0];
        wheel.ScrollDelta = input.ScrollDelta;
        Send(UIEventKind.Scroll, FindHandler(UIEventKind.Scroll, hit.SceneObject), wheel);
        wheel.ScrollDelta = Vector2.Zero;
    }

    private void ProcessTouches(GameInput input)
    {
        for (var i = 0; i < input.Touches.Count; i++)
        {
            var touch = input.Touches[i];
            if (!_fingerPointers.TryGetValue(touch.FingerId, out var pointer))
                _fingerPointers.Add(touch.FingerId, pointer = new PointerEvent { Position = touch.Position });

            var hit = FindTopHit(touch.Position);
            MovePointer(pointer, touch.Position, hit);
            UpdateHover(pointer, hit.SceneObject);
            ProcessPress(pointer, touch.Phase == TouchPhase.Began, touch.Phase == TouchPhase.Ended);
            if (touch.Phase != TouchPhase.Ended)
                continue;

            // A lifted finger isn't over any object.
            UpdateHover(pointer, null);
            _fingerPointers.Remove(touch.FingerId);
        }
    }

    private GraphicHit FindTopHit(Vector2 screenPoint)
    {
        Raycast(screenPoint, _hits);
        return _hits.Count > 0 ? _hits[0] : default;
    }

    private static void MovePointer(PointerEvent pointer, Vector2 position, GraphicHit hit)
    {
        pointer.Reset();
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        pointer.CurrentHit = hit;
    }

    private void ProcessPress(PointerEvent pointer, bool pressedThisFrame, bool releasedThisFrame)
    {
        if (pressedThisFrame && !(_isStrayClick && pointer.Button == 0))
            Press(pointer);
        else if (pointer.Delta != Vector2.Zero)
            Drag(pointer);

        if (releasedThisFrame)
            Release(pointer);
    }

    private void Press(PointerEvent pointer)
    {
        var target = pointer.CurrentHit.SceneObject;
        pointer.PressPosition = pointer.Position;
        pointer.PressHit = pointer.CurrentHit;
        pointer.IsDragging = false;
        if (FindHandler(UIEventKind.Select, target) != SelectedObject)
            Select(null);

        pointer.ClickTarget = FindHandler(UIEventKind.PointerClick, target);
        var pressed = FindHandler(UIEventKind.PointerDown, target);
        pointer.PressedObject = pressed != null ? pressed : pointer.ClickTarget;
        Send(UIEventKind.PointerDown, pressed, pointer);

        pointer.DraggedObject = FindHandler(UIEventKind.Drag, target);
        Send(UIEventKind.InitializePotentialDrag, pointer.DraggedObject, pointer);
    }

    private void Drag(PointerEvent pointer)
    {
        if (pointer.DraggedObject == null)
            return;

        if (!pointer.IsDragging)
        {
            var distance = Vector2.Distance(pointer.Position, pointer.PressPosition);
            if (distance < DragThreshold)
                return;

            if (IsDraggedByOtherFinger(pointer))
            {
                // If the other finger is lifted, this one continues the drag from here.
                pointer.PressPosition = pointer.Position;
                CancelClick(pointer);
                return;
            }

            BeginDrag(pointer, Vector2.Lerp(pointer.PressPosition, pointer.Position, DragThreshold / distance));
        }

        Send(UIEventKind.Drag, pointer.DraggedObject, pointer);
    }

    /// <summary>Whether another finger already drags the same object or one of its parents.</summary>
    private bool IsDraggedByOtherFinger(PointerEvent pointer)
    {
        foreach (var other in _fingerPointers.Values)
        {
            if (other != pointer && other.IsDragging && other.DraggedObject != null
                && pointer.DraggedObject!.Transform.IsChildOf(other.DraggedObject.Transform))
            {
                return true;
            }
        }

        return false;
    }

    /// <param name="startPosition">
    /// Where the drag threshold was reached. In a slow frame, the pointer may already be much farther away.
    /// </param>
    private void BeginDrag(PointerEvent pointer, Vector2 startPosition)
    {
        var (position, delta) = (pointer.Position, pointer.Delta);
        (pointer.Position, pointer.Delta) = (startPosition, position - pointer.PressPosition);
        Send(UIEventKind.BeginDrag, pointer.DraggedObject, pointer);
        (pointer.Position, pointer.Delta) = (position, delta);
        pointer.IsDragging = true;

        // A drag isn't part of a double click.
        EndDoubleClick();

        // A part of the dragged object, such as a button in a list, isn't clicked anymore.
        if (pointer.PressedObject != pointer.DraggedObject)
            CancelClick(pointer);
    }

    /// <summary>Releases the pressed object without a click.</summary>
    private void CancelClick(PointerEvent pointer)
    {
        SendRelease(pointer);
        pointer.PressedObject = null;
        pointer.ClickTarget = null;
    }

    /// <summary>Sends the release, the click and the end of the drag, in this order.</summary>
    private void Release(PointerEvent pointer)
    {
        // Read first: if a handler passes the release on, the event's hit changes.
        var target = pointer.CurrentHit.SceneObject;
        SendRelease(pointer);
        if (pointer.ClickTarget != null && FindHandler(UIEventKind.PointerClick, target) == pointer.ClickTarget
            && !Engine.Current.Input.IsPressCanceled)
        {
            Send(UIEventKind.PointerClick, pointer.ClickTarget, pointer);
        }

        if (pointer.IsDragging)
            Send(UIEventKind.EndDrag, pointer.DraggedObject, pointer);

        pointer.IsDragging = false;
        pointer.PressedObject = null;
        pointer.ClickTarget = null;
        pointer.DraggedObject = null;
    }

    /// <summary>Sends exit and enter events. A parent stays hovered while the pointer is over its children.</summary>
    private void UpdateHover(PointerEvent pointer, SceneObject? target)
    {
        _hoverPath.Clear();
        if (target != null)
        {
            for (var transform = target.Transform; transform != null; transform = transform.Parent)
                _hoverPath.Add(transform.SceneObject);
        }

        var hovered = pointer.HoveredObjects;
        for (var i = 0; i < hovered.Count; i++)
        {
            if (_hoverPath.Contains(hovered[i]))
                continue;

            var left = hovered[i];
            hovered.RemoveAt(i--);
            Send(UIEventKind.PointerExit, left, pointer);
        }

        for (var i = 0; i < _hoverPath.Count; i++)
        {
            if (hovered.Contains(_hoverPath[i]))
                continue;

            hovered.Insert(Math.Min(i, hovered.Count), _hoverPath[i]);
            Send(UIEventKind.PointerEnter, _hoverPath[i], pointer);
        }
    }
}
