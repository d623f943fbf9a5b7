namespace LuaInterface.Binding;

/// <summary>
/// What a host function hands back: a number of values, or a value that the script's side makes from numbers.
/// HostClasses.lua has the same list.
/// </summary>
internal enum LuaResult
{
    /// <summary>Any number of values.</summary>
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
