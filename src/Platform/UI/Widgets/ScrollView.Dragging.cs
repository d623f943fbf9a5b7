namespace Platform;

public partial class ScrollView
{
    /// <summary>Resistance of the content when it is dragged past its end.</summary>
    private const float Stiffness = 0.55f;

    private bool _isDragging;
    private Vector2 _dragStart;
    private Vector2 _contentStart;

    public virtual void OnInitializePotentialDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Velocity = Vector2.Zero;
    }

    public virtual void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !IsActive())
            return;

        ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out _dragStart);
        _contentStart = Content!.AnchoredPosition;
        _isDragging = true;
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (!_isDragging || eventData.Button != 0 || !IsActive()
            || !ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out var point))
        {
            return;
        }

        var position = _contentStart + point - _dragStart;
        var excess = GetExcess(position - Content!.AnchoredPosition);
        position += excess;
        if (Movement == ScrollMovement.Elastic)
            position -= new Vector2(Stretch(excess.X, View.Rect.width), Stretch(excess.Y, View.Rect.height));
        MoveContent(position);
    }

    public virtual void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            _isDragging = false;
    }

    /// <summary>Returns how far the content follows a drag past its end. The farther it is dragged, the less it follows.</summary>
    private static float Stretch(float pull, float size) =>
        size <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * Stiffness / size + 1)) * size * MathF.Sign(pull);
}
