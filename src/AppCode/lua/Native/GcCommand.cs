namespace LuaInterface.Native;

/// <summary>Commands for lua_gc.</summary>
internal enum GcCommand
{
    Stop = 0,
    Restart = 1,
    Collect = 2,
    CountKilobytes = 3,
    CountRemainder = 4,
    Step = 5,
    SetPause = 6,
    SetStepMultiplier = 7,
}
