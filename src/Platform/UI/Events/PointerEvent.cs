namespace Platform;

/// <summary>A pointer: a finger, or the mouse with one of its buttons. Positions are in window pixels from the lower left corner.</summary>
public sealed class PointerEvent : UIEvent
{
    /// <summary>0 for the left button, 1 for the right, 2 for the middle. Fingers count as the left button.</summary>
    public int Button { get; set; }

    public Vector2 Position { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Movement since the last frame, in pixels. When a drag begins, the movement since the press.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Mouse wheel movement in notches.</summary>
    public Vector2 ScrollDelta { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>The graphic under the pointer. If a handler passes the event on, this changes to the next graphic behind it.</summary>
    public GraphicHit CurrentHit { get; set; }

    /// <summary>The graphic that was under the pointer at the time of the press.</summary>
    public GraphicHit PressHit { get; set; }

    /// <summary>The camera that displayed the pressed graphic; null for a canvas without one.</summary>
    public Camera? PressCamera => PressHit.Camera;

    /// <summary>The object that received the press, or null.</summary>
    public SceneObject? PressedObject { get; set; }

    /// <summary>The object that receives the drag, or null.</summary>
    public SceneObject? DraggedObject { get; set; }

    /// <summary>The object that is clicked if the pointer is released over it, or null.</summary>
    internal SceneObject? ClickTarget { get; set; }

    /// <summary>Objects to which handlers have passed the press on, and which still need to receive the release.</summary>
    internal List<SceneObject> PendingReleaseTargets { get; } = [];

    /// <summary>The object under the pointer and all its parents, innermost first.</summary>
    internal List<SceneObject> HoveredObjects { get; } = [];

    /// <summary>Prevents the click that would follow when the pointer is released. The next press is then a first click.</summary>
    public void CancelClick()
    {
        ClickTarget = null;
        Engine.Current.UI.Events.EndDoubleClick();
    }
}
