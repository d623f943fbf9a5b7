/// <summary>A character that a sprite font knows.</summary>
public sealed class CharItem
{
    public char character;
    public Sprite? sprite;
}
