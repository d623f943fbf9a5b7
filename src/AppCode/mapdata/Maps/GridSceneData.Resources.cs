using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Reads and writes the part of a binary map file with the resource points.
public sealed partial class GridSceneData
{
    private const int FirstVersionWithBuildings = 2;

    /// <summary>Files store the type and level of a resource point as one number: type * 100 + level.</summary>
    private const int ResKindFactor = 100;

    public void ClearResData()
    {
        grid_res_dic = [];
        InvalidateItems();
    }

    private void ReadResources(DataReader reader, int version)
    {
        version_str = reader.ReadString();
        grid_res_dic = [];
        var states = reader.ReadCount(9);
        if (states == 0)
            version_str = "";
        for (; states > 0; states--)
        {
            var state = reader.ReadByte();
            reader.ReadInt32();     // total number of cells
            var points = new Dictionary<int, GridResInfo>();
            for (var groups = reader.ReadCount(WrittenSectionSize); groups > 0; groups--)
            {
                var info = PointOf(reader.ReadInt32());
                for (var cells = reader.ReadCount(WrittenIndexSize); cells > 0; cells--)
                    points[reader.ReadInt32()] = info;
            }

            grid_res_dic[state] = points;
        }

        if (version >= FirstVersionWithBuildings)
            _buildingCount = reader.ReadInt32();
        InvalidateItems();
    }

    private void WriteResources(BinaryWriter writer)
    {
        writer.WriteText(version_str);
        writer.WriteList(grid_res_dic, static (to, state) =>
        {
            to.Write(state.Key);
            to.Write(state.Value.Count);
            to.WriteList(GroupKinds(state.Value), static (to, group) =>
            {
                to.Write(group.Key);
                WriteIndices(to, group.Value);
            });
        });
        writer.Write(grid_build_dic.Count);
    }

    private static GridResInfo PointOf(int kind) => new((byte)(kind / ResKindFactor), (byte)(kind % ResKindFactor));

    /// <summary>Groups the cells by the type and level of their resource point.</summary>
    private static Dictionary<int, List<int>> GroupKinds(Dictionary<int, GridResInfo> points)
    {
        var groups = new Dictionary<int, List<int>>();
        foreach (var (index, point) in points)
            groups.GetOrMake(point.sub_type * ResKindFactor + point.level).Add(index);
        return groups;
    }
}
