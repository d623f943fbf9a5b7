namespace LuaFramework;

/// <summary>Which field of an argument holds its value.</summary>
[LuaVisible]
public enum LuaArgType : byte
{
    Int = 0,
    Float = 1,
    String = 2,
    SceneObject = 3,
}
