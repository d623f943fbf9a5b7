using Plugins.Utils;

namespace GameEngine.SceneNS;

// Exports the roads and terrain elements of the open map for the server.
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

    /// <summary>
    /// Exports the cells of four terrain elements: two parts of the area outside all states, and cliffs with either of two tags.
    /// </summary>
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

    /// <summary>Returns the cells in a part of state 0, which stands for the area outside all states.</summary>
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
