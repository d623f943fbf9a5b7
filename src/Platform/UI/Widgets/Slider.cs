namespace Platform;

/// <summary>Sets a number by a handle on a track.</summary>
public class Slider : Selectable, IDragHandler, IInitializePotentialDragHandler
{
    private Vector2 _grip;

    /// <summary>The part of the track that shows the value, or none.</summary>
    [Saved]
    public UIRect? FillRect
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public UIRect? HandleRect
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public SliderDirection Direction
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public float MinValue
    {
        get;
        set => Set(ref field, value);
    }

    [Saved]
    public float MaxValue
    {
        get;
        set => Set(ref field, value);
    }
        = 1;

    [Saved]
    public bool WholeNumbers
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Kept between the smallest and the largest value.</summary>
    [Saved]
    public float Value
    {
        get => WholeNumbers ? MathF.Round(field) : field;
        set
        {
            // Until the slider was first shown, the bounds may come after the value.
            var old = Value;
            field = IsCreated ? Clamp(value) : value;
            if (Value == old)
                return;

            ShowValue();
            Tell(OnValueChanged, Value);
        }
    }

    /// <summary>The value from 0 to 1.</summary>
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
        if (!MayDrag(eventData))
            return;

        base.OnPointerDown(eventData);
        _grip = Vector2.Zero;
        if (HandleRect != null && ScreenSpace.Contains(HandleRect, eventData.Position, eventData.PressCamera)
            && ScreenSpace.TryGetLocalPoint(HandleRect, eventData.Position, eventData.PressCamera, out var point))
        {
            _grip = point - HandleRect.Rect.Center;
        }
        else
        {
            Follow(eventData);
        }
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (MayDrag(eventData))
            Follow(eventData);
    }

    public override void OnMove(MoveEvent eventData)
    {
        var way = StepOf(eventData.Direction);
        if (way == 0 || FindNext(eventData.Direction) != null)
            base.OnMove(eventData);
        else if (IsActive() && IsInteractable())
            Value += way * (WholeNumbers ? 1 : (MaxValue - MinValue) * 0.1f);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        FitValue();
    }

    private void FitValue()
    {
        Value = Clamp(Value);
        ShowValue();
    }

    private float Clamp(float value)
    {
        // What is no number at all counts as the smallest.
        value = value > MinValue ? Math.Min(value, Math.Max(MinValue, MaxValue)) : MinValue;
        return WholeNumbers ? MathF.Round(value) : value;
    }

    private int StepOf(MoveDirection direction)
    {
        var way = (direction, Axis) switch
        {
            (MoveDirection.Left, 0) or (MoveDirection.Down, 1) => -1,
            (MoveDirection.Right, 0) or (MoveDirection.Up, 1) => 1,
            _ => 0,
        };
        return IsReversed ? -way : way;
    }

    private void Follow(PointerEvent eventData)
    {
        var part = HandleRect != null ? HandleRect : FillRect;
        if (part == null || part.Parent is not UIRect track || track.Rect.Size[Axis] <= 0
            || !ScreenSpace.TryGetLocalPoint(track, eventData.Position, eventData.PressCamera, out var point))
        {
            return;
        }

        var place = (point - _grip - track.Rect.Position)[Axis] / track.Rect.Size[Axis];
        NormalizedValue = Math.Clamp(IsReversed ? 1 - place : place, 0, 1);
    }

    /// <summary>Stretches the fill and moves the handle.</summary>
    private void ShowValue()
    {
        var place = IsReversed ? 1 - NormalizedValue : NormalizedValue;
        if (FillRect != null)
        {
            var (min, max) = (Vector2.Zero, Vector2.One);
            if (IsReversed)
                min[Axis] = place;
            else
                max[Axis] = place;
            FillRect.AnchorMin = min;
            FillRect.AnchorMax = max;
        }

        if (HandleRect != null)
        {
            var (min, max) = (Vector2.Zero, Vector2.One);
            min[Axis] = max[Axis] = place;
            HandleRect.AnchorMin = min;
            HandleRect.AnchorMax = max;
        }
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (IsCreated)
            FitValue();
    }
}
