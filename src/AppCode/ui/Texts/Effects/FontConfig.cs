/// <summary>A font made of sprites.</summary>
public sealed class FontConfig : Component
{
    public int width;
    public int height;
    public List<CharItem> items = [];
}
