namespace Platform;

/// <summary>One pointer: the mouse with one of its buttons, or a finger. Positions are window pixels from the lower left.</summary>
public sealed class PointerEvent : UiEvent
{
    /// <summary>0 left, 1 right, 2 middle; fingers count as the left one.</summary>
    public int Button { get; set; }

    public Vector2 Position { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The way since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Turns of the wheel.</summary>
    public Vector2 ScrollDelta { get; set; }

    /// <summary>Whether a drag is under way.</summary>
    public bool IsDragging { get; set; }

    /// <summary>What the pointer is over; a handler that passes the event on writes the next hit here.</summary>
    public Hit CurrentHit { get; set; }

    /// <summary>What the pointer was over when it went down.</summary>
    public Hit PressHit { get; set; }

    /// <summary>The camera that saw the press; none for screens without one.</summary>
    public Camera? PressCamera => PressHit.Camera;

    /// <summary>The object that took the press, or none.</summary>
    public SceneObject? PressedObject { get; set; }

    /// <summary>The object that takes the drag, or none.</summary>
    public SceneObject? DraggedObject { get; set; }

    /// <summary>The object that a release over it clicks, or none.</summary>
    internal SceneObject? ClickedObject { get; set; }

    /// <summary>The objects that others have passed the press on to, as long as they have not heard of its release.</summary>
    internal List<SceneObject> PassedPresses { get; } = [];

    /// <summary>The objects that the pointer is over, innermost first.</summary>
    internal List<SceneObject> Hovered { get; } = [];
}
