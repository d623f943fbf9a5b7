using Plugins.Utils;

namespace GameEngine.SceneNS;

// The server's files of the open map's roads and ground.
public sealed partial class GridServerDataMgr
{
    private const string RoadFile = ServerFiles.Folder + "server_road_data.txt";
    private const string ElementFile = ServerFiles.Folder + "server_element_data.txt";

    private static GridSceneData OpenMap =>
        GridSceneDataMgr.instance.GetData() ?? throw new InvalidOperationException("No map is open");

    public void SaveRoadFile(int map_id, int main_ver)
    {
        var roads = OpenMap.grid_road_dic.Keys;
        ServerFiles.Write(RoadFile, ServerFiles.NumberOf(map_id, main_ver), text =>
        {
            foreach (var cell in roads)
                text.WriteLine($"{cell},");
        });
    }

    /// <summary>Writes the cells of two parts of the ground outside all states, and of two tags of cliffs.</summary>
    public void SaveElementFile(int map_id, int res_ver)
    {
        GridCliffDataMgr.instance.Hold(map_id);
        var cliffs = GridCliffDataMgr.instance.cliffDic;
        (int Element, IEnumerable<int> Cells)[] elements =
        [
            (2, FindNoMansLand(OpenMap, 2)),
            (4, FindNoMansLand(OpenMap, 4)),
            (5, cliffs.Where(static cliff => cliff.Value == 1).Select(static cliff => cliff.Key)),
            (6, cliffs.Where(static cliff => cliff.Value == 2).Select(static cliff => cliff.Key)),
        ];
        TextFile.Write(string.Format(ElementFile, ServerFiles.NumberOf(map_id, res_ver)), text =>
        {
            foreach (var (element, cells) in elements)
                WriteCells(text, $"{element} - {{server_element_data, {element}, [", cells, "]};");
        });
    }

    /// <summary>The cells of a part of state 0.</summary>
    private static IEnumerable<int> FindNoMansLand(GridSceneData map, int part)
    {
        for (var row = 0; row < map.scene_size; row++)
        {
            for (var col = 0; col < map.scene_size; col++)
            {
                map.GetSubStateByRC(row, col, out var state, out var subState);
                if (state == 0 && subState == part)
                    yield return GridSceneDefine.GetDataIDByRC(row, col);
            }
        }
    }
}
