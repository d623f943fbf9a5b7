namespace Platform;

/// <summary>Shows which part of longer content is visible, and lets the player scroll it.</summary>
public class Scrollbar : Selectable, IInitializePotentialDragHandler, IDragHandler
{
    private float _grabOffset;
    private bool _areNotificationsSuppressed;

    [Saved]
    public UIRect? HandleRect
    {
        get;
        set
        {
            field = value;
            UpdateHandle();
        }
    }

    [Saved]
    public SliderDirection Direction
    {
        get;
        set
        {
            field = value;
            UpdateHandle();
        }
    }

    /// <summary>Position of the handle, from 0 to 1.</summary>
    [Saved]
    public float Value
    {
        get;
        set
        {
            var old = field;

            // Scripts may divide 0 by a count of 0, which is NaN.
            field = float.IsNaN(value) ? old : Math.Clamp(value, 0, 1);
            if (field == old)
                return;

            UpdateHandle();
            if (!_areNotificationsSuppressed)
                Notify(OnValueChanged, field);
        }
    }

    /// <summary>Length of the handle, as a fraction of the bar.</summary>
    [Saved]
    public float Size
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            UpdateHandle();
        }
    }
        = 0.2f;

    [Saved]
    public ListenerList<float> OnValueChanged { get; set; } = new();

    private int Axis => Direction.Axis;

    private bool IsReversed => Direction.IsReversed;

    public void OnInitializePotentialDrag(PointerEvent eventData)
    {
    }

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (!CanDrag(eventData) || HandleRect == null)
            return;

        var isOnHandle = ScreenSpace.Contains(HandleRect, eventData.Position, eventData.PressCamera);
        _grabOffset = isOnHandle && ScreenSpace.TryGetLocalPoint(HandleRect, eventData.Position, eventData.PressCamera, out var point)
            ? (point - HandleRect.Rect.Center)[Axis]
            : 0;
        if (!isOnHandle)
            Follow(eventData);
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (CanDrag(eventData))
            Follow(eventData);
    }

    /// <summary>Updates the bar after its content has moved, without notifying listeners.</summary>
    public void Follow(float value, float handleSize)
    {
        _areNotificationsSuppressed = true;
        Size = handleSize;
        Value = value;
        _areNotificationsSuppressed = false;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        UpdateHandle();
    }

    private void Follow(PointerEvent eventData)
    {
        if (HandleRect == null || HandleRect.Parent is not UIRect track
            || !ScreenSpace.TryGetLocalPoint(track, eventData.Position, eventData.PressCamera, out var point))
        {
            return;
        }

        var length = track.Rect.Size[Axis];
        var range = length * (1 - Size);
        if (range <= 0)
            return;

        var start = (point - track.Rect.Position)[Axis] - _grabOffset - length * Size / 2;
        Value = IsReversed ? 1 - start / range : start / range;
    }

    private void UpdateHandle()
    {
        if (HandleRect == null)
            return;

        var start = (IsReversed ? 1 - Value : Value) * (1 - Size);
        var (min, max) = (Vector2.Zero, Vector2.One);
        min[Axis] = start;
        max[Axis] = start + Size;
        HandleRect.AnchorMin = min;
        HandleRect.AnchorMax = max;
    }
}
