namespace LuaInterface.Native;

/// <summary>Commands for lua_gc.</summary>
internal enum GarbageOrder
{
    Stop = 0,
    Restart = 1,
    Collect = 2,
    CountKilobytes = 3,
    CountRestBytes = 4,
    Step = 5,
    SetPause = 6,
    SetStepMultiplier = 7,
}
