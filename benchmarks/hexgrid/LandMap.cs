using GameEngine.SceneNS;

namespace Bench.hexgrid;

/// <summary>A map of 2000 × 2000 cells, which are open unless they are closed by <see cref="Enclose"/>.</summary>
internal sealed class LandMap : IHexMap
{
    private const int Size = 2000;

    private readonly byte[] _states = new byte[Size * Size];

    public LandMap() => Array.Fill(_states, (byte)1);

    /// <summary>Closes a ring around a cell. The gate is on the side with the higher columns.</summary>
    public void Enclose(int row, int col, int radius, bool hasGate = false)
    {
        foreach (var cell in HexNeighbors.GetRangeRC(row, col, radius, radius))
        {
            if (!hasGate || cell.y < col + radius)
                _states[cell.x * Size + cell.y] = 0;
        }
    }

    public void GetSubStateByRC(int row, int col, out byte state, out byte sub_state)
    {
        state = (uint)row < Size && (uint)col < Size ? _states[row * Size + col] : (byte)0;
        sub_state = 0;
    }
}
