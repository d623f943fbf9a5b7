namespace GameEngine.SceneNS;

/// <summary>
/// A node of the path search, which represents a visited cell. Nodes refer to each other by their index in an array that all searches
/// reuse.
/// </summary>
public struct HexCell(int r, int c)
{
    /// <summary>The index that means "no node".</summary>
    public const int None = -1;

    /// <summary>The weight of a cell to which no path is known yet.</summary>
    public const int NoPathWeight = int.MaxValue;

    public readonly int r = r;
    public readonly int c = c;
    public readonly int RCIndex = GridSceneDefine.GetDataIDByRC(r, c);

    /// <summary>The cost of the best known path from the start.</summary>
    public int Weight = NoPathWeight;

    /// <summary>The estimated cost to the target.</summary>
    public int SearchHeuristic;

    /// <summary>The index of the previous node on the best known path.</summary>
    public int PathFrom = None;

    /// <summary>The index of the next older open node with the same priority.</summary>
    public int OlderNodeIndex = None;

    /// <summary>The index of the next newer open node with the same priority.</summary>
    public int NewerNodeIndex = None;

    /// <summary>Whether the search has already expanded this node.</summary>
    public bool IsClosed;

    /// <summary>A bit for each direction in which the neighbor has already been expanded.</summary>
    public byte ExpandedDirectionMask;

    public readonly Vector3i Hex => HexCoordinates.RCToHex(r, c);

    public readonly int SearchPriority => Weight + SearchHeuristic;
}
