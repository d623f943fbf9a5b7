namespace GameEngine;

/// <summary>A moment of the game as pools reckon it: battles and clean-ups so far, both counted by the scripts.</summary>
internal readonly record struct PoolStamp(int Battle, int CleanUp)
{
    public PoolStamp Latest(PoolStamp other) => new(Math.Max(Battle, other.Battle), Math.Max(CleanUp, other.CleanUp));
}
