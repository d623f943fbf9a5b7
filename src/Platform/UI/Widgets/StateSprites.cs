namespace Platform;

/// <summary>The sprites that a control displays in each state; null for the image's own sprite.</summary>
public sealed class StateSprites
{
    public Sprite? highlighted;
    public Sprite? pressed;
    public Sprite? selected;
    public Sprite? disabled;

    internal Sprite? GetSprite(SelectableState state) => state switch
    {
        SelectableState.Highlighted => highlighted,
        SelectableState.Pressed => pressed,
        SelectableState.Selected => selected,
        SelectableState.Disabled => disabled,
        _ => null,
    };
}
