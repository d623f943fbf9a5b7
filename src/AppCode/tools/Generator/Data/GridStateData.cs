using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The initial data of a server for one state. Cells are RC indices.</summary>
public sealed partial class GridStateData
{
    public byte state_id;

    /// <summary>Null until the cells are set or loaded. Without cells, the state's content isn't saved.</summary>
    public int[]? rc_list;

    /// <summary>Resource points and buildings by RC index.</summary>
    public readonly Dictionary<int, GridBuildServerData> build_list = [];

    /// <summary>The players' starting positions by RC index.</summary>
    public readonly Dictionary<int, GridBuildServerData> player_list = [];

    /// <summary>Does nothing, like <see cref="readFile"/>, because only the editor's file contains the states.</summary>
    public void writeFile(BinaryWriter writer)
    {
    }

    public void readFile(DataReader reader, int version)
    {
    }
}
