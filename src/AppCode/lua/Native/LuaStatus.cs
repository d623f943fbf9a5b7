namespace LuaInterface.Native;

/// <summary>The result of loading or calling a function.</summary>
internal enum LuaStatus
{
    Ok = 0,
    RuntimeError = 2,
    SyntaxError = 3,
    OutOfMemory = 4,
    HandlerError = 5,
}
