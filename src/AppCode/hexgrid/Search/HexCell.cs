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

    /// <summary>The cost of the best path from the start so far.</summary>
    public int Weight = NoPath;

    /// <summary>The estimated cost from here to the goal.</summary>
    public int SearchHeuristic;

    /// <summary>The cell before this one on the best path so far.</summary>
    public int PathFrom = None;

    public int NextWithSamePriority = None;
    public int PreviousWithSamePriority = None;

    /// <summary>Whether the search has taken the cell and looked at its neighbours.</summary>
    public bool HasSearched;

    /// <summary>One bit for each side where a searched neighbour lies: it has looked at this cell already.</summary>
    public byte SearchedSides;

    public readonly Vector2i RC => new(r, c);

    public readonly Vector3i Hex => HexCoordinates.RCToHex(r, c);

    public readonly int RCIndex => GridSceneDefine.GetDataIDByRC(r, c);

    public readonly Vector3 World_Pos => HexCoordinates.RCToWorld(r, c);

    public readonly int SearchPriority => Weight + SearchHeuristic;
}
