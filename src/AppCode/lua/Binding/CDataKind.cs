namespace LuaInterface.Binding;

/// <summary>The first four bytes of a vector, color or rectangle in Lua. HostValues.lua creates these types in the same order.</summary>
internal enum CDataKind : uint
{
    Vector2 = 0x4C750001,
    Vector3,
    Vector4,
    Quaternion,
    Color,
    Rect,
}
