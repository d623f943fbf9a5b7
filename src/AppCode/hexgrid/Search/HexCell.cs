namespace GameEngine.SceneNS;

/// <summary>
/// A cell that a search has reached. The nodes of a search lie in one array that the next search fills again, so they name
/// each other by their places there.
/// </summary>
public struct HexCell(int r, int c)
{
    /// <summary>The place of no cell.</summary>
    public const int None = -1;

    /// <summary>The weight of a cell that no path leads to yet.</summary>
    public const int NoPath = int.MaxValue;

    public readonly int r = r;
    public readonly int c = c;
    public readonly int RCIndex = GridSceneDefine.GetDataIDByRC(r, c);

    /// <summary>The cost of the best path from the start so far.</summary>
    public int Weight = NoPath;

    /// <summary>The estimated cost from here to the goal.</summary>
    public int SearchHeuristic;

    /// <summary>The cell before this one on the best path so far.</summary>
    public int PathFrom = None;

    /// <summary>The open cells of the same priority that came just before and just after this one.</summary>
    public int Older = None;
    public int Newer = None;

    /// <summary>Whether the search has taken the cell and looked at its neighbours.</summary>
    public bool HasSearched;

    /// <summary>One bit for each side where a searched neighbour lies: it has looked at this cell already.</summary>
    public byte SearchedSides;

    public readonly Vector3i Hex => HexCoordinates.RCToHex(r, c);

    public readonly int SearchPriority => Weight + SearchHeuristic;
}
