namespace GameEngine.ResNS;

/// <summary>Priorities of requests.</summary>
[LuaVisible]
public enum LoadPriority
{
    High = 0,
    Normal = 1,
    Low = 2,

    BeginIdx = 0,

    TotalNum = 3,
}
