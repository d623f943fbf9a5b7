namespace LuaInterface.Native;

/// <summary>How a protected call or a load ended.</summary>
internal enum Status
{
    Done = 0,
    RunError = 2,
    SyntaxError = 3,
    OutOfMemory = 4,
    HandlerError = 5,
}
