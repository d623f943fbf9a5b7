namespace Platform;

/// <summary>A colour over a control's graphic for each of its states.</summary>
public sealed class StateColors
{
    public Color normal = Color.White;
    public Color highlighted = new(0.96f, 0.96f, 0.96f);
    public Color pressed = new(0.78f, 0.78f, 0.78f);
    public Color selected = Color.White;
    public Color disabled = new(0.78f, 0.78f, 0.78f, 0.5f);

    /// <summary>Seconds from one colour to the next.</summary>
    public float fadeSeconds = 0.1f;

    internal Color Of(SelectableState state) => state switch
    {
        SelectableState.Highlighted => highlighted,
        SelectableState.Pressed => pressed,
        SelectableState.Selected => selected,
        SelectableState.Disabled => disabled,
        _ => normal,
    };
}
