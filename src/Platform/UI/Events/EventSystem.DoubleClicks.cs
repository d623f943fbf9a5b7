namespace Platform;

public sealed partial class EventSystem
{
    /// <summary>Seconds between the presses of a double click, at most.</summary>
    private const float DoubleClickTime = 0.5f;

    /// <summary>The same once what took the first click has gone: who pauses so long means what is there now.</summary>
    private const float GoneTime = 0.25f;

    /// <summary>Seconds for which a slow frame counts: nobody saw meanwhile what he opened.</summary>
    private const float LongestFrame = 0.1f;

    private float _sinceLast = DoubleClickTime;
    private float _longestPause = DoubleClickTime;
    private Vector2 _firstPlace;
    private SceneObject? _firstTaker;

    /// <summary>Whether the second press of a double click is lost on all but what took the first: it can't have been meant.</summary>
    public bool KeepsDoubleClicks { get; set; }

    /// <summary>Whether the mouse's present press, or its click, is the second one of a double click, or a further one.</summary>
    public bool IsSecondClick { get; private set; }

    private void NoteClicks(GameInput input, SceneObject? target)
    {
        _sinceLast += Math.Min(Engine.Current.Clock.UnscaledDeltaTime, LongestFrame);
        if (input.Wheel != Vector2.Zero)
            _sinceLast = DoubleClickTime;
        var isNear = Vector2.Distance(input.PointerPosition, _firstPlace) < DragThreshold;
        if (input.IsButtonDown(0))
        {
            // Who goes on clicking still means what took his first click.
            IsSecondClick = isNear && _sinceLast < _longestPause;
            _longestPause = IsSecondClick && _firstTaker is { ActiveInHierarchy: false } ? GoneTime : DoubleClickTime;
            _sinceLast = 0;
            if (!IsSecondClick)
                (_firstPlace, _firstTaker) = (input.PointerPosition, FindTaker(target));
        }
        else if (!input.IsButtonHeld(0))
        {
            IsSecondClick &= input.IsButtonUp(0);
        }
        else if (!isNear)
        {
            // A drag is no half of a double click.
            _sinceLast = DoubleClickTime;
        }
    }

    private bool IsStray(PointerEvent pointer) => KeepsDoubleClicks && IsSecondClick && pointer.Button == 0
        && FindTaker(pointer.CurrentHit.SceneObject) != _firstTaker;

    /// <summary>What a press on an object would reach.</summary>
    private static SceneObject? FindTaker(SceneObject? target)
    {
        var pressed = FindHandler(UiEventKind.PointerDown, target);
        return pressed != null ? pressed : FindHandler(UiEventKind.PointerClick, target);
    }
}
