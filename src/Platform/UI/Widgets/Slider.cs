namespace Platform;

public class Slider : Selectable, IDragHandler, IInitializePotentialDragHandler
{
    private Vector2 _grabOffset;

    /// <summary>The part of the track that is filled up to the value, or null.</summary>
    [Saved]
    public UIRect? FillRect
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public UIRect? HandleRect
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public SliderDirection Direction
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public float MinValue
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public float MaxValue
    {
        get;
        set => SetField(ref field, value);
    }
        = 1;

    [Saved]
    public bool WholeNumbers
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Clamped between <see cref="MinValue"/> and <see cref="MaxValue"/>.</summary>
    [Saved]
    public float Value
    {
        get => WholeNumbers ? MathF.Round(field) : field;
        set
        {
            // Not clamped until the object is first activated, since the limits may be set after the value.
            var old = Value;
            field = IsCreated ? Clamp(value) : value;
            if (Value == old)
                return;

            UpdateFillAndHandle();
            Notify(OnValueChanged, Value);
        }
    }

    /// <summary>The value as a fraction of its range, from 0 to 1.</summary>
    public float NormalizedValue
    {
        get => MaxValue <= MinValue ? 0 : Math.Clamp((Value - MinValue) / (MaxValue - MinValue), 0, 1);
        set => Value = float.Lerp(MinValue, MaxValue, value);
    }

    [Saved]
    public ListenerList<float> OnValueChanged { get; set; } = new();

    private int Axis => Direction.Axis;

    private bool IsReversed => Direction.IsReversed;

    public void OnInitializePotentialDrag(PointerEvent eventData)
    {
    }

    public override void OnPointerDown(PointerEvent eventData)
    {
        if (!CanDrag(eventData))
            return;

        base.OnPointerDown(eventData);
        _grabOffset = Vector2.Zero;
        if (HandleRect != null && ScreenSpace.Contains(HandleRect, eventData.Position, eventData.PressCamera)
            && ScreenSpace.TryGetLocalPoint(HandleRect, eventData.Position, eventData.PressCamera, out var point))
        {
            _grabOffset = point - HandleRect.Rect.Center;
        }
        else
        {
            MoveToPointer(eventData);
        }
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (CanDrag(eventData))
            MoveToPointer(eventData);
    }

    public override void OnMove(MoveEvent eventData)
    {
        var step = GetStep(eventData.Direction);
        if (step == 0 || FindNext(eventData.Direction) != null)
            base.OnMove(eventData);
        else if (IsActive() && IsInteractable())
            Value += step * (WholeNumbers ? 1 : (MaxValue - MinValue) * 0.1f);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ClampValue();
    }

    private void ClampValue()
    {
        Value = Clamp(Value);
        UpdateFillAndHandle();
    }

    private float Clamp(float value)
    {
        // NaN becomes the minimum.
        value = value > MinValue ? Math.Min(value, Math.Max(MinValue, MaxValue)) : MinValue;
        return WholeNumbers ? MathF.Round(value) : value;
    }

    private int GetStep(MoveDirection direction)
    {
        var step = (direction, Axis) switch
        {
            (MoveDirection.Left, 0) or (MoveDirection.Down, 1) => -1,
            (MoveDirection.Right, 0) or (MoveDirection.Up, 1) => 1,
            _ => 0,
        };
        return IsReversed ? -step : step;
    }

    private void MoveToPointer(PointerEvent eventData)
    {
        var movedRect = HandleRect != null ? HandleRect : FillRect;
        if (movedRect == null || movedRect.Parent is not UIRect track || track.Rect.Size[Axis] <= 0
            || !ScreenSpace.TryGetLocalPoint(track, eventData.Position, eventData.PressCamera, out var point))
        {
            return;
        }

        var fraction = (point - _grabOffset - track.Rect.Position)[Axis] / track.Rect.Size[Axis];
        NormalizedValue = Math.Clamp(IsReversed ? 1 - fraction : fraction, 0, 1);
    }

    private void UpdateFillAndHandle()
    {
        var fraction = IsReversed ? 1 - NormalizedValue : NormalizedValue;
        if (FillRect != null)
        {
            var (min, max) = (Vector2.Zero, Vector2.One);
            if (IsReversed)
                min[Axis] = fraction;
            else
                max[Axis] = fraction;
            FillRect.AnchorMin = min;
            FillRect.AnchorMax = max;
        }

        if (HandleRect != null)
        {
            var (min, max) = (Vector2.Zero, Vector2.One);
            min[Axis] = max[Axis] = fraction;
            HandleRect.AnchorMin = min;
            HandleRect.AnchorMax = max;
        }
    }

    private void SetField<T>(ref T field, T value)
    {
        field = value;
        if (IsCreated)
            ClampValue();
    }
}
