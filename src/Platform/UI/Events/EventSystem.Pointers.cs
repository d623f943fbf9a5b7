namespace Platform;

public sealed partial class EventSystem
{
    private readonly List<GraphicHit> _hits = [];
    private readonly List<SceneObject> _hoverPath = [];
    private readonly PointerEvent[] _mousePointers = [new() { Button = 0 }, new() { Button = 1 }, new() { Button = 2 }];
    private readonly Dictionary<long, PointerEvent> _fingerPointers = [];

    /// <summary>Whether a finger was put on an element that can be dragged, such as a list.</summary>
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
    internal void Step(GameInput input)
    {
        if (input.Touches.Count > 0)
            StepFingers(input);
        else
            StepMouse(input);
        StepKeys(input);
    }

    private void StepMouse(GameInput input)
    {
        var hit = input.IsPointerInside ? FindHit(input.PointerPosition) : default;
        TrackDoubleClicks(input, hit.SceneObject);
        for (var button = 0; button < _mousePointers.Length; button++)
        {
            var pointer = _mousePointers[button];
            Move(pointer, input.PointerPosition, hit);
            if (button == 0)
                Hover(pointer, hit.SceneObject);
            if (input.IsPressCanceled)
                pointer.ClickedObject = null;
            StepPress(pointer, input.WasButtonPressed(button), input.WasButtonReleased(button));
        }

        if (input.ScrollDelta == Vector2.Zero)
            return;

        var wheel = _mousePointers[0];
        wheel.ScrollDelta = input.ScrollDelta;
        Send(UIEventKind.Scroll, FindHandler(UIEventKind.Scroll, hit.SceneObject), wheel);
        wheel.ScrollDelta = Vector2.Zero;
    }

    private void StepFingers(GameInput input)
    {
        for (var i = 0; i < input.Touches.Count; i++)
        {
            var touch = input.Touches[i];
            if (!_fingerPointers.TryGetValue(touch.FingerId, out var pointer))
                _fingerPointers.Add(touch.FingerId, pointer = new PointerEvent { Position = touch.Position });

            var hit = FindHit(touch.Position);
            Move(pointer, touch.Position, hit);
            Hover(pointer, hit.SceneObject);
            StepPress(pointer, touch.Phase == TouchPhase.Began, touch.Phase == TouchPhase.Ended);
            if (touch.Phase != TouchPhase.Ended)
                continue;

            // A lifted finger isn't over any object.
            Hover(pointer, null);
            _fingerPointers.Remove(touch.FingerId);
        }
    }

    private GraphicHit FindHit(Vector2 position)
    {
        Raycast(position, _hits);
        return _hits.Count > 0 ? _hits[0] : default;
    }

    private static void Move(PointerEvent pointer, Vector2 position, GraphicHit hit)
    {
        pointer.Reset();
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        pointer.CurrentHit = hit;
    }

    private void StepPress(PointerEvent pointer, bool isDown, bool isUp)
    {
        if (isDown && !IsStrayClick(pointer))
            Press(pointer);
        else if (pointer.Delta != Vector2.Zero)
            Drag(pointer);

        if (isUp)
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

        pointer.ClickedObject = FindHandler(UIEventKind.PointerClick, target);
        var pressed = FindHandler(UIEventKind.PointerDown, target);
        pointer.PressedObject = pressed != null ? pressed : pointer.ClickedObject;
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

    /// <summary>Whether another finger drags the same object or a parent, such as the pages to which a list has passed its drag on.</summary>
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

    /// <param name="start">Where the drag threshold was reached. In a slow frame, the pointer may already be much farther away.</param>
    private void BeginDrag(PointerEvent pointer, Vector2 start)
    {
        var position = pointer.Position;
        pointer.Position = start;
        Send(UIEventKind.BeginDrag, pointer.DraggedObject, pointer);
        pointer.Position = position;
        pointer.IsDragging = true;

        // A part of the dragged object, such as a button in a list, isn't clicked anymore.
        if (pointer.PressedObject != pointer.DraggedObject)
            CancelClick(pointer);
    }

    /// <summary>Releases the pressed object without a click.</summary>
    private void CancelClick(PointerEvent pointer)
    {
        ReleasePress(pointer);
        pointer.PressedObject = null;
        pointer.ClickedObject = null;
    }

    /// <summary>Sends the release, the click and the end of the drag, in this order.</summary>
    private void Release(PointerEvent pointer)
    {
        // Read in advance, since a handler that passes the release on changes the event's hit.
        var target = pointer.CurrentHit.SceneObject;
        ReleasePress(pointer);
        if (pointer.ClickedObject != null && FindHandler(UIEventKind.PointerClick, target) == pointer.ClickedObject)
        {
            Send(UIEventKind.PointerClick, pointer.ClickedObject, pointer);
        }

        if (pointer.IsDragging)
            Send(UIEventKind.EndDrag, pointer.DraggedObject, pointer);

        pointer.IsDragging = false;
        pointer.PressedObject = null;
        pointer.ClickedObject = null;
        pointer.DraggedObject = null;
    }

    /// <summary>Sends exit and enter events. A parent stays hovered while the pointer is over its children.</summary>
    private void Hover(PointerEvent pointer, SceneObject? target)
    {
        _hoverPath.Clear();
        if (target != null)
        {
            for (var transform = target.Transform; transform != null; transform = transform.Parent)
                _hoverPath.Add(transform.SceneObject);
        }

        var hovered = pointer.Hovered;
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
