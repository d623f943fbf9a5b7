/// <summary>An element's layouts, one for each language.</summary>
public sealed class RectStructDict
{
    public List<RectStruct> rectList = [];
}
