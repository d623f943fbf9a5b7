namespace GameEngine;

/// <summary>A point in time for pools: the number of battles and cleanups so far, both counted by the scripts.</summary>
internal readonly record struct PoolStamp(int Battle, int CleanUp)
{
    public PoolStamp Latest(PoolStamp other) => new(Math.Max(Battle, other.Battle), Math.Max(CleanUp, other.CleanUp));
}
