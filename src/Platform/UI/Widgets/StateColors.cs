namespace Platform;

/// <summary>The colors that tint a control's graphic in each state.</summary>
public sealed class StateColors
{
    public Color normal = Color.White;
    public Color highlighted = new(0.96f, 0.96f, 0.96f);
    public Color pressed = new(0.78f, 0.78f, 0.78f);
    public Color selected = Color.White;
    public Color disabled = new(0.78f, 0.78f, 0.78f, 0.5f);

    /// <summary>Duration of a color change, in seconds.</summary>
    public float fadeSeconds = 0.1f;

    internal Color GetColor(SelectableState state) => state switch
    {
        SelectableState.Highlighted => highlighted,
        SelectableState.Pressed => pressed,
        SelectableState.Selected => selected,
        SelectableState.Disabled => disabled,
        _ => normal,
    };
}
