namespace GameEngine.ResNS;

/// <summary>Priorities of requests.</summary>
[LuaVisible]
public enum LoadPriority
{
    High = 0,
    Normal = 1,
    Low = 2,

    /// <summary>The first priority.</summary>
    BeginIdx = 0,

    /// <summary>The number of priorities.</summary>
    TotalNum = 3,
}
