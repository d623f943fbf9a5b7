namespace Platform;

public sealed partial class EventSystem
{
    /// <summary>Maximum seconds between the presses of a double click.</summary>
    private const float DoubleClickTime = 0.5f;

    /// <summary>Shorter limit if the clicked object has disappeared, since a slower second click is meant for what is there now.</summary>
    private const float TimeAfterRemoval = 0.25f;

    /// <summary>
    /// Maximum seconds that a frame adds to the time between clicks. During a slow frame, the player can't see what a click has opened.
    /// </summary>
    private const float LongestFrame = 0.1f;

    private float _sinceLast = DoubleClickTime;
    private float _maxPause = DoubleClickTime;
    private Vector2 _firstPosition;
    private SceneObject? _firstTarget;

    /// <summary>Whether the second press of a double click is ignored if it would reach another object than the first.</summary>
    public bool KeepsDoubleClicks { get; set; }

    /// <summary>
    /// Whether the current press or click of the left button is the second of a double click, or another one in quick succession.
    /// </summary>
    public bool IsSecondClick { get; private set; }

    private void TrackDoubleClicks(GameInput input, SceneObject? target)
    {
        _sinceLast += Math.Min(Engine.Current.Clock.UnscaledDeltaTime, LongestFrame);
        if (input.Wheel != Vector2.Zero)
            _sinceLast = DoubleClickTime;
        var isNear = Vector2.Distance(input.PointerPosition, _firstPosition) < DragThreshold;
        if (input.IsButtonDown(0))
        {
            // All further clicks in quick succession still belong to the object of the first one.
            IsSecondClick = isNear && _sinceLast < _maxPause;
            _maxPause = IsSecondClick && _firstTarget is { ActiveInHierarchy: false } ? TimeAfterRemoval : DoubleClickTime;
            _sinceLast = 0;
            if (!IsSecondClick)
                (_firstPosition, _firstTarget) = (input.PointerPosition, FindPressTarget(target));
        }
        else if (!input.IsButtonHeld(0))
        {
            IsSecondClick &= input.IsButtonUp(0);
        }
        else if (!isNear)
        {
            // A drag isn't part of a double click.
            _sinceLast = DoubleClickTime;
        }
    }

    private bool IsStray(PointerEvent pointer) => KeepsDoubleClicks && IsSecondClick && pointer.Button == 0
        && FindPressTarget(pointer.CurrentHit.SceneObject) != _firstTarget;

    /// <summary>Returns the object that would receive a press on the given object, or null.</summary>
    private static SceneObject? FindPressTarget(SceneObject? target)
    {
        var pressed = FindHandler(UiEventKind.PointerDown, target);
        return pressed != null ? pressed : FindHandler(UiEventKind.PointerClick, target);
    }
}
