/// <summary>A font made of sprites.</summary>
public sealed class FontConfig : Component
{
    public int width;
    public int height;
    public List<CharItem> items = [];
}

/// <summary>A character of a sprite font.</summary>
public sealed class CharItem
{
    public char character;
    public Sprite? sprite;
}
