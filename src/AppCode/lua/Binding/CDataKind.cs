namespace LuaInterface.Binding;

/// <summary>
/// Identifies the type of a vector, color or rectangle in Lua by its first four bytes. HostValues.lua creates the types in this order.
/// </summary>
internal enum CDataKind : uint
{
    Vector2 = 0x4C750001,
    Vector3,
    Vector4,
    Quaternion,
    Color,
    Rect,
}
