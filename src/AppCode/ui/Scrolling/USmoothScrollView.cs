/// <summary>A list of equally sized entries. When released, it keeps scrolling and stops at the start of an entry.</summary>
public sealed class USmoothScrollView : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Minimum speed at which a released list keeps scrolling, in UI units per tick.</summary>
    private const float MinFlingSpeed = 5;

    private const float MaxFlingSpeed = 30;

    /// <summary>Tolerance for rounding errors, as a fraction of an entry.</summary>
    private const float RoundingTolerance = 0.001f;

    /// <summary>Approximate time to spring back to the list's end, in seconds.</summary>
    private const float SpringBackDuration = 0.1f;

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
    private float _entrySize;
    private bool _isDragging;
    private float _dragStartPosition;
    private Vector2 _pointerStartPosition;
    private float _dragStartTime;
    private Motion _motion;
    private bool _movesForward;
    private float _flingDurationTicks;
    private float _flingStartTime;
    private float _flingStartPosition;
    private float _targetPos;

    // Duration of the constant speed after a release, in ticks, and the distance scrolled in this time, as a multiple of distRate.
    private float _constantSpeedTicks;
    private float _constantSpeedDistance;

    private float _springBackSpeed;

    private int Axis => vertical ? 1 : 0;

    /// <summary>
    /// Scroll position, which increases towards the list's end. Unlike a local position, it doesn't change with the window's size.
    /// </summary>
    private float Position
    {
        get => vertical ? content!.AnchoredPosition.Y : -content!.AnchoredPosition.X;
        set
        {
            var position = content!.AnchoredPosition;
            position[Axis] = vertical ? value : -value;
            content.AnchoredPosition = position;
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
        _entrySize = Layout.GetPreferredSize((UIRect)content.GetChild(0), Axis);
    }

    /// <summary>Returns the index of the entry at the start of the view. The first entry is 1.</summary>
    public int GetIndex() => _entrySize <= 0 ? 1 : (int)((Position - _listStart) / _entrySize + RoundingTolerance) + 1;

    /// <summary>Jumps to an entry. The first entry is 1.</summary>
    public void SetIndex(int index) => Position = _entrySize * (index - 1) + _listStart;

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || content == null || !TryGetPointerPosition(eventData, out _pointerStartPosition))
            return;

        _isDragging = true;
        _dragStartTime = Engine.Current.Clock.UnscaledTime;
        _dragStartPosition = Position;
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (_isDragging && eventData.Button == 0 && TryGetPointerPosition(eventData, out var point))
            Position = _dragStartPosition + GetDragDistance(point);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!_isDragging || eventData.Button != 0)
            return;

        _isDragging = false;
        var dragTime = (Engine.Current.Clock.UnscaledTime - _dragStartTime) * rateRate;
        var distance = TryGetPointerPosition(eventData, out var point) ? GetDragDistance(point) : 0;
        Release(distance == 0 ? 0 : distance / Math.Max(dragTime, 0.001f));
    }

    void IStep.Step(in FrameTime time)
    {
        if (_isDragging || content == null || _motion == Motion.None)
            return;

        if (_motion == Motion.Fling)
            UpdateFling((time.UnscaledTime - _flingStartTime) * initTimeRate);
        else
            UpdateSpringBack(time.UnscaledDeltaTime);
    }

    protected override void OnDisabled()
    {
        if (_isDragging && content != null)
            Position = Math.Clamp(Position, _listStart, EndPosition);
        _isDragging = false;
    }

    private float GetDragDistance(Vector2 point) => vertical ? point.Y - _pointerStartPosition.Y : _pointerStartPosition.X - point.X;

    /// <summary>Converts the pointer's position to the space in which the content moves.</summary>
    private bool TryGetPointerPosition(PointerEvent eventData, out Vector2 point) =>
        ScreenSpace.TryGetLocalPoint((UIRect)content!.Parent!, eventData.Position, eventData.PressCamera, out point);

    private void Release(float speed)
    {
        var position = Position;
        _motion = Motion.None;
        if (position < _listStart || position > EndPosition)
            StartSpringBack(Math.Clamp(position, _listStart, EndPosition));
        else if (MathF.Abs(speed) >= MinFlingSpeed && _entrySize > 0)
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
        _targetPos = _listStart + _entrySize * RoundToEntryCount(_movesForward ? scrolled + distance : Math.Max(scrolled - distance, 0));
        distance = MathF.Abs(_targetPos - position);
        // The nearest entry may be behind the current position.
        if (_targetPos > position != _movesForward)
        {
            StartSpringBack(_targetPos);
            return;
        }

        _targetPos = Math.Clamp(_targetPos, _listStart, EndPosition);
        _flingDurationTicks = _constantSpeedTicks * MathF.Pow(c, distance / distRate - _constantSpeedDistance);
        (_flingStartPosition, _flingStartTime) = (position, Engine.Current.Clock.UnscaledTime);
        _motion = Motion.Fling;
    }

    private void UpdateFling(float elapsedTicks)
    {
        if (elapsedTicks >= _flingDurationTicks)
        {
            Position = _targetPos;
            _motion = Motion.None;
            return;
        }

        var position = _flingStartPosition + (_movesForward ? GetFlingDistance(elapsedTicks) : -GetFlingDistance(elapsedTicks));
        Position = Math.Clamp(position, _listStart, EndPosition);
        if (position < _listStart || position > EndPosition)
            _flingDurationTicks = elapsedTicks;
    }

    /// <summary>Distance after the given number of ticks since the release: linear at first, then logarithmic.</summary>
    private float GetFlingDistance(float ticks) =>
        ticks < _constantSpeedTicks ? ticks * a * distRate : distRate * (Log(ticks) + _constantSpeedDistance - Log(_constantSpeedTicks));

    private float Log(float value) => MathF.Log(value, logB) / MathF.Log(c, logB);

    /// <summary>Rounds a distance to whole entries. Half an entry is rounded down.</summary>
    private float RoundToEntryCount(float distance)
    {
        var count = distance / _entrySize;
        var whole = MathF.Floor(count);
        return count > 0 && count - whole > 0.5f ? whole + 1 : whole;
    }

    private void StartSpringBack(float targetPosition) => (_motion, _targetPos, _springBackSpeed) = (Motion.SpringBack, targetPosition, 0);

    private void UpdateSpringBack(float deltaTime)
    {
        var position = SmoothDamp.Step(Position, _targetPos, ref _springBackSpeed, SpringBackDuration, deltaTime);
        var hasArrived = MathF.Abs(position - _targetPos) < 0.5f;
        Position = hasArrived ? _targetPos : position;
        if (hasArrived)
            _motion = Motion.None;
    }

    private enum Motion
    {
        None,
        Fling,
        SpringBack,
    }
}
