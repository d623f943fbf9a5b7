/// <summary>How a march is drawn.</summary>
[LuaVisible]
public enum LineType
{
    Dotted = 1,
    Solid = 2,
}
