/// <summary>A character of a sprite font.</summary>
public sealed class CharItem
{
    public char character;
    public Sprite? sprite;
}
