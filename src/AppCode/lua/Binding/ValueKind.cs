namespace LuaInterface.Binding;

/// <summary>Marks the first four bytes of a script's vector, colour or rectangle; HostValues.lua has the same order.</summary>
internal enum ValueKind : uint
{
    Vector2 = 0x4C750001,
    Vector3,
    Vector4,
    Quaternion,
    Color,
    Rect,
}
