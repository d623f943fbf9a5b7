namespace LuaFramework;

/// <summary>An argument that <see cref="CLuaComponent"/> passes to its Lua component.</summary>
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
