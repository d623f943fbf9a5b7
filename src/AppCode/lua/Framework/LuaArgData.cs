namespace LuaFramework;

/// <summary>One argument that a template gives to its script component.</summary>
[LuaVisible]
public sealed class LuaArgData
{
    /// <summary>A note for the designer.</summary>
    public string desc = "";

    public LuaArgType type;
    public int iValue;
    public float fValue;
    public string sValue = "";
    public SceneObject? objValue;
}
