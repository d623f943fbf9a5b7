using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>What a server begins with in one state. Cells are RC indices.</summary>
public sealed partial class GridStateData
{
    public byte state_id;

    /// <summary>None until they are set or read; a state without them is not saved.</summary>
    public int[]? rc_list;

    /// <summary>Resource points and buildings by cell.</summary>
    public readonly Dictionary<int, GridBuildServerData> build_list = [];

    /// <summary>The first places of players by cell.</summary>
    public readonly Dictionary<int, GridBuildServerData> player_list = [];

    /// <summary>Has no effect, as the next one: only the editor's file keeps the state.</summary>
    public void writeFile(BinaryWriter writer)
    {
    }

    public void readFile(DataReader reader, int version)
    {
    }
}
