namespace GameEngine.ResNS;

/// <summary>The queues of waiting requests, the first one served first.</summary>
[LuaVisible]
public enum LoadPriority
{
    High = 0,
    Normal = 1,
    Low = 2,
    BeginIdx = 0,
    TotalNum = 3,
}
