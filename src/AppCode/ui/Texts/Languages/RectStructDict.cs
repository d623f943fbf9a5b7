/// <summary>An element's layouts in all languages.</summary>
public sealed class RectStructDict
{
    public List<RectStruct> rectList = [];
}
