/// <summary>A list of equal entries that glides on when it is let go and comes to rest at the start of an entry.</summary>
public sealed partial class USmoothScrollView : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>A slower release does not fling the list.</summary>
    private const float SlowestRate = 5;

    private const float FastestRate = 30;

    /// <summary>The part of an entry that rounding may take from a place.</summary>
    private const float Tolerance = 0.001f;

    public bool vertical = true;
    public UIRect? content;

    /// <summary>Units of way in one tick of the glide's law.</summary>
    public float distRate = 50;

    /// <summary>How much a second of dragging slows the fling down.</summary>
    public float rateRate = 50;

    /// <summary>Ticks a second.</summary>
    public float initTimeRate = 60;

    /// <summary>Ticks of glide for one unit of release rate.</summary>
    public float timeRate = 7;

    /// <summary>The part of a glide that is its fast start.</summary>
    public float accTime = 0.05f;

    /// <summary>The base of the logarithms, of which only quotients count.</summary>
    public float logB = 2;

    /// <summary>The speed of the fast start.</summary>
    public float a = 2;

    /// <summary>How quickly the glide slows down.</summary>
    public float c = 1.5f;

    private float _listStart;
    private float _itemSize;
    private bool _isDragging;
    private float _dragStartPos;
    private Vector2 _pointerStart;
    private float _dragStartTime;

    private int Axis => vertical ? 1 : 0;

    /// <summary>How far the list is scrolled on, from the same origin as the content's place.</summary>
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

    /// <summary>Where the last entry stands at the end of the view.</summary>
    private float End => _listStart + Math.Max(0, content!.SizeDelta[Axis] - UIRect.Rect.Size[Axis]);

    public void SetContent(UIRect content)
    {
        this.content = content;
        Init();
    }

    /// <summary>Takes the content's place for the start of the list, and its first child for the size of all.</summary>
    public void Init()
    {
        if (content == null || content.ChildCount == 0)
            return;

        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0, 1);
        _listStart = Position;
        _itemSize = Layout.GetPreferredSize((UIRect)content.GetChild(0), Axis);
    }

    /// <summary>The entry at the start of the view, from 1.</summary>
    public int GetIndex() => _itemSize <= 0 ? 1 : (int)((Position - _listStart) / _itemSize + Tolerance) + 1;

    /// <summary>Jumps to an entry, from 1.</summary>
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
            Position = _dragStartPos + GetWay(point);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!_isDragging || eventData.Button != 0)
            return;

        _isDragging = false;
        var dragTime = (Engine.Current.Clock.UnscaledTime - _dragStartTime) * rateRate;
        var way = TryGetPoint(eventData, out var point) ? GetWay(point) : 0;
        Release(way == 0 ? 0 : way / Math.Max(dragTime, 0.001f));
    }

    protected override void OnDisabled()
    {
        if (_isDragging && content != null)
            Position = Math.Clamp(Position, _listStart, End);
        _isDragging = false;
    }

    private float GetWay(Vector2 point) => vertical ? point.Y - _pointerStart.Y : _pointerStart.X - point.X;

    /// <summary>The pointer in the units that the content moves in.</summary>
    private bool TryGetPoint(PointerEvent eventData, out Vector2 point) =>
        ScreenSpace.TryGetLocalPoint((UIRect)content!.Parent!, eventData.Position, eventData.PressCamera, out point);
}
