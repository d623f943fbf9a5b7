public sealed partial class TextPlus
{
    private TextPlusClickHandler? m_ClickHandler;

    /// <param name="param">What the link leads to.</param>
    public delegate void TextPlusClickHandler(string? param);

    public void SetClickHandler(TextPlusClickHandler? handler) => m_ClickHandler = handler;

    void IPointerClickHandler.OnPointerClick(PointerEvent eventData)
    {
        var camera = Canvas is Canvas canvas ? canvas.Root.WorldCamera : null;
        if (!ScreenSpace.TryGetLocalPoint(UIRect, eventData.Position, camera, out var point))
            return;

        foreach (var area in m_LinkParams)
        {
            if (area.left >= point.X || point.X >= area.right || area.bottom >= point.Y || point.Y >= area.top)
                continue;

            eventData.Use();
            m_ClickHandler?.Invoke(area.param);
            return;
        }
    }
}
