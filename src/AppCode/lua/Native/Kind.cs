namespace LuaInterface.Native;

/// <summary>The kinds of Lua values, as the library numbers them.</summary>
internal enum Kind
{
    Absent = -1,
    Nil = 0,
    Boolean = 1,
    Address = 2,
    Number = 3,
    Text = 4,
    Table = 5,
    Function = 6,
    UserData = 7,
    Thread = 8,

    /// <summary>A value of the foreign function interface, such as a vector.</summary>
    Native = 10,
}
