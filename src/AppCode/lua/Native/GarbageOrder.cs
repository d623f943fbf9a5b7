namespace LuaInterface.Native;

/// <summary>Orders to Lua's garbage collector.</summary>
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
