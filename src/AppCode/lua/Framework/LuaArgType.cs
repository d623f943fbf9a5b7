namespace LuaFramework;

/// <summary>Selects the field of <see cref="LuaArgData"/> that contains the value.</summary>
[LuaVisible]
public enum LuaArgType : byte
{
    Int = 0,
    Float = 1,
    String = 2,
    SceneObject = 3,
}
