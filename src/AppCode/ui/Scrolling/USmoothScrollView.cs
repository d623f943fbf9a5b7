/// <summary>A list of equally sized entries. When released, it keeps scrolling and stops at the start of an entry.</summary>
public sealed class USmoothScrollView : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Minimum speed at which a released list keeps scrolling, in UI units per tick.</summary>
    private const float MinFlingSpeed = 5;

    private const float MaxFlingSpeed = 30;

    /// <summary>Tolerance for rounding errors, as a fraction of an entry.</summary>
    private const float Tolerance = 0.001f;

    /// <summary>Approximate time to spring back to the list's end, in seconds.</summary>
    private const float ReturnTime = 0.1f;

    public bool vertical = true;
    public UIRect? content;

    /// <summary>Scale of the distance that the list scrolls after a release, in UI units.</summary>
    public float distRate = 50;

    /// <summary>Ticks per second of dragging. The release speed is the dragged distance per tick.</summary>
    public float rateRate = 50;

    /// <summary>Ticks per second after a release.</summary>
    public float initTimeRate = 60;

    /// <summary>Duration of the movement after a release, in ticks per unit of release speed.</summary>
    public float timeRate = 7;

    /// <summary>Fraction of the time after a release in which the speed is constant, before it decreases.</summary>
    public float accTime = 0.05f;

    /// <summary>Has no effect: only quotients of logarithms are used.</summary>
    public float logB = 2;

    /// <summary>Initial speed, as a multiple of <see cref="distRate"/> per tick.</summary>
    public float a = 2;

    /// <summary>Base of the logarithm that slows the list down. Higher values slow it down more quickly.</summary>
    public float c = 1.5f;

    private float _listStart;
    private float _itemSize;
    private bool _isDragging;
    private float _dragStartPos;
    private Vector2 _pointerStart;
    private float _dragStartTime;
    private Motion _motion;
    private bool _movesForward;
    private float _flingTicks;
    private float _flingStartTime;
    private float _flingStartPos;
    private float _targetPos;

    // Duration of the constant speed after a release, in ticks, and the distance scrolled in this time, as a multiple of distRate.
    private float _constantSpeedTicks;
    private float _constantSpeedDistance;

    private float _returnSpeed;

    private int Axis => vertical ? 1 : 0;

    /// <summary>Scroll position, which increases towards the list's end.</summary>
    private float Position
    {
        get => vertical ? content!.LocalPosition.Y : -content!.LocalPosition.X;
        set
        {
            var position = content!.LocalPosition;
            position[Axis] = vertical ? value : -value;
            content.LocalPosition = position;
        }
    }

    /// <summary>Scroll position that shows the last entry at the end of the view.</summary>
    private float EndPosition => _listStart + Math.Max(0, content!.SizeDelta[Axis] - UIRect.Rect.Size[Axis]);

    public void SetContent(UIRect content)
    {
        this.content = content;
        Init();
    }

    /// <summary>
    /// Takes the content's position as the start of the list, and the size of its first child as the size of all entries.
    /// </summary>
    public void Init()
    {
        if (content == null || content.ChildCount == 0)
            return;

        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0, 1);
        _listStart = Position;
        _itemSize = Layout.GetPreferredSize((UIRect)content.GetChild(0), Axis);
    }

    /// <summary>Returns the index of the entry at the start of the view. The first entry is 1.</summary>
    public int GetIndex() => _itemSize <= 0 ? 1 : (int)((Position - _listStart) / _itemSize + Tolerance) + 1;

    /// <summary>Jumps to an entry. The first entry is 1.</summary>
    public void SetIndex(int index) => Position = _itemSize * (index - 1) + _listStart;

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || content == null || !TryGetPoint(eventData, out _pointerStart))
            return;

        _isDragging = true;
        _dragStartTime = Engine.Current.Clock.UnscaledTime;
        _dragStartPos = Position;
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (_isDragging && eventData.Button == 0 && TryGetPoint(eventData, out var point))
            Position = _dragStartPos + GetDragDistance(point);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!_isDragging || eventData.Button != 0)
            return;

        _isDragging = false;
        var dragTime = (Engine.Current.Clock.UnscaledTime - _dragStartTime) * rateRate;
        var distance = TryGetPoint(eventData, out var point) ? GetDragDistance(point) : 0;
        Release(distance == 0 ? 0 : distance / Math.Max(dragTime, 0.001f));
    }

    void IStep.Step(in FrameTime time)
    {
        if (_isDragging || content == null || _motion == Motion.None)
            return;

        if (_motion == Motion.Fling)
            Fling((time.UnscaledTime - _flingStartTime) * initTimeRate);
        else
            Return(time.UnscaledDelta);
    }

    protected override void OnDisabled()
    {
        if (_isDragging && content != null)
            Position = Math.Clamp(Position, _listStart, EndPosition);
        _isDragging = false;
    }

    private float GetDragDistance(Vector2 point) => vertical ? point.Y - _pointerStart.Y : _pointerStart.X - point.X;

    /// <summary>Converts the pointer's position to the space in which the content moves.</summary>
    private bool TryGetPoint(PointerEvent eventData, out Vector2 point) =>
        ScreenSpace.TryGetLocalPoint((UIRect)content!.Parent!, eventData.Position, eventData.PressCamera, out point);

    private void Release(float speed)
    {
        var position = Position;
        _motion = Motion.None;
        if (position < _listStart || position > EndPosition)
            ReturnTo(Math.Clamp(position, _listStart, EndPosition));
        else if (MathF.Abs(speed) >= MinFlingSpeed && _itemSize > 0)
            StartFling(position, Math.Clamp(speed, -MaxFlingSpeed, MaxFlingSpeed));
    }

    private void StartFling(float position, float speed)
    {
        _movesForward = speed >= 0;
        var ticks = MathF.Abs(speed * timeRate);
        _constantSpeedTicks = ticks * accTime;
        _constantSpeedDistance = _constantSpeedTicks * a;
        var distance = GetFlingDistance(ticks);
        var scrolled = position - _listStart;
        _targetPos = _listStart + _itemSize * CountItems(_movesForward ? scrolled + distance : Math.Max(scrolled - distance, 0));
        distance = MathF.Abs(_targetPos - position);
        // The nearest entry may be behind the current position.
        if (_targetPos > position != _movesForward)
        {
            ReturnTo(_targetPos);
            return;
        }

        _targetPos = Math.Clamp(_targetPos, _listStart, EndPosition);
        _flingTicks = _constantSpeedTicks * MathF.Pow(c, distance / distRate - _constantSpeedDistance);
        (_flingStartPos, _flingStartTime) = (position, Engine.Current.Clock.UnscaledTime);
        _motion = Motion.Fling;
    }

    private void Fling(float ticks)
    {
        if (ticks >= _flingTicks)
        {
            Position = _targetPos;
            _motion = Motion.None;
            return;
        }

        var position = _flingStartPos + (_movesForward ? GetFlingDistance(ticks) : -GetFlingDistance(ticks));
        Position = Math.Clamp(position, _listStart, EndPosition);
        if (position < _listStart || position > EndPosition)
            _flingTicks = ticks;
    }

    /// <summary>Distance after the given number of ticks since the release: linear at first, then logarithmic.</summary>
    private float GetFlingDistance(float ticks) =>
        ticks < _constantSpeedTicks ? ticks * a * distRate : distRate * (Log(ticks) + _constantSpeedDistance - Log(_constantSpeedTicks));

    private float Log(float value) => MathF.Log(value, logB) / MathF.Log(c, logB);

    /// <summary>Rounds a distance to whole entries. Half an entry is rounded down.</summary>
    private float CountItems(float distance)
    {
        var count = distance / _itemSize;
        var whole = MathF.Floor(count);
        return count > 0 && count - whole > 0.5f ? whole + 1 : whole;
    }

    private void ReturnTo(float position) => (_motion, _targetPos, _returnSpeed) = (Motion.Return, position, 0);

    private void Return(float delta)
    {
        var position = SmoothDamp.Step(Position, _targetPos, ref _returnSpeed, ReturnTime, float.PositiveInfinity, delta);
        var hasArrived = MathF.Abs(position - _targetPos) < 0.5f;
        Position = hasArrived ? _targetPos : position;
        if (hasArrived)
            _motion = Motion.None;
    }

    private enum Motion
    {
        None,
        Fling,
        Return,
    }
}
