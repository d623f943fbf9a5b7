namespace Platform;

/// <summary>The sprite that a control shows in each of its states; none is the image's own.</summary>
public sealed class StateSprites
{
    public Sprite? highlighted;
    public Sprite? pressed;
    public Sprite? selected;
    public Sprite? disabled;

    internal Sprite? Of(SelectableState state) => state switch
    {
        SelectableState.Highlighted => highlighted,
        SelectableState.Pressed => pressed,
        SelectableState.Selected => selected,
        SelectableState.Disabled => disabled,
        _ => null,
    };
}
