namespace GameEngine;

/// <summary>A point in time for pools: the number of battles and cleanups so far, both counted by the scripts.</summary>
internal readonly record struct PoolTime(int BattleCount, int CleanupCount)
{
    public PoolTime Max(PoolTime other) => new(Math.Max(BattleCount, other.BattleCount), Math.Max(CleanupCount, other.CleanupCount));
}
