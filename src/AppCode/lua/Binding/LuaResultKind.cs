namespace LuaInterface.Binding;

/// <summary>
/// Describes the results of a host function: either their number, or the type of a single value that the Lua wrapper creates from its
/// components. HostClasses.lua has the same constants.
/// </summary>
internal enum LuaResultKind
{
    /// <summary>A variable number of values.</summary>
    Any = -1,

    Nothing = 0,
    Value = 1,
    Boolean = 100,
    Vector2 = 101,
    Vector3 = 102,
    Vector4 = 103,
    Quaternion = 104,
    Color = 105,
    Rect = 106,
}
