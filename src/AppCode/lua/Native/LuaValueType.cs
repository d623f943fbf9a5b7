namespace LuaInterface.Native;

/// <summary>Lua value types, numbered as in the C API.</summary>
internal enum LuaValueType
{
    None = -1,
    Nil = 0,
    Boolean = 1,
    LightUserData = 2,
    Number = 3,
    String = 4,
    Table = 5,
    Function = 6,
    UserData = 7,
    Thread = 8,

    /// <summary>A cdata value of the FFI library, such as a vector.</summary>
    CData = 10,
}
