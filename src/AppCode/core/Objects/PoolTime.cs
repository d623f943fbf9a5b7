namespace GameEngine;

/// <summary>A point in time for pools: the number of battles and cleanups so far, both counted by the scripts.</summary>
internal readonly record struct PoolTime(int Battle, int CleanUp)
{
    public PoolTime Latest(PoolTime other) => new(Math.Max(Battle, other.Battle), Math.Max(CleanUp, other.CleanUp));
}
