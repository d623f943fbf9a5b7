public sealed partial class TextPlus
{
    private TextPlusClickHandler? _clickHandler;

    /// <param name="param">Target of the clicked link.</param>
    public delegate void TextPlusClickHandler(string? param);

    public void SetClickHandler(TextPlusClickHandler? handler) => _clickHandler = handler;

    void IPointerClickHandler.OnPointerClick(PointerEvent eventData)
    {
        var camera = Canvas is Canvas canvas ? canvas.Root.WorldCamera : null;
        if (!ScreenSpace.TryGetLocalPoint(UIRect, eventData.Position, camera, out var point))
            return;

        foreach (var area in _linkAreas)
        {
            if (area.Left >= point.X || point.X >= area.Right || area.Bottom >= point.Y || point.Y >= area.Top)
                continue;

            eventData.Use();
            _clickHandler?.Invoke(area.Link);
            return;
        }
    }
}
