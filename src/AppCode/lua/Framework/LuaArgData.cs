namespace LuaFramework;

/// <summary>An argument that an object passes to its Lua component.</summary>
[LuaVisible]
public sealed class LuaArgData
{
    /// <summary>A comment for designers.</summary>
    public string desc = "";

    public LuaArgType type;
    public int iValue;
    public float fValue;
    public string sValue = "";
    public SceneObject? objValue;
}
