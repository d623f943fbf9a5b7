/*
 * Times saving and reading a generated map through the shared GridSceneDataMgr, inside a temporary
 * working folder. The order in Run matters: the first Read sets up the map that Fill needs, and
 * saving writes the files that the measured Read loads. The manager and the working folder are
 * shared by the whole process, so Run releases the one and restores the other.
 */
using GameEngine.SceneNS;

namespace Bench.mapdata;

/// <summary>Saves and loads the map editor's files for a map with 1000 × 1000 cells and 100,000 objects.</summary>
internal static class EditorFileBenchmarks
{
    private const int Size = 1000;
    private const int ObjectCount = 100_000;
    private const int PartCount = 3;

    private static readonly GridSceneDataMgr s_maps = GridSceneDataMgr.instance;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var workingFolder = Environment.CurrentDirectory;
        Environment.CurrentDirectory = Directory.CreateTempSubdirectory("vorhal-maps").FullName;
        s_maps.create_scene_size = Size;
        Read();
        Fill(s_maps.GetData()!);
        Report("saving the map editor's files", static () => s_maps.SaveXMLData(new_ver_time: false));
        Report("reading the map editor's files", Read);

        s_maps.Release();
        Directory.Delete(Environment.CurrentDirectory, recursive: true);
        Environment.CurrentDirectory = workingFolder;
    }

    private static void Report(string name, Action action)
    {
        Measure.ReportAtMost(name, Measure.Nanoseconds(action, 1, 5) / 1e9, "s", 2);
        Measure.ReportAtMost(name + ": allocated", Measure.AllocatedBytes(action, 1) / 1e6, "MB", 300);
    }

    private static void Read()
    {
        // Drops the loaded map, so that each measured run reads the parts again.
        s_maps.Release();
        for (var part = 0; part < PartCount; part++)
            s_maps.LoadSubData(part, null);
    }

    private static void Fill(GridSceneData map)
    {
        // The fixed seed gives the same objects in each run, which keeps results comparable.
        var random = new Random(7);
        for (var row = 0; row < Size; row++)
        {
            for (var col = 0; col < Size; col++)
            {
                // The row sets the low byte and the column the bits above it: row 100 and column
                // 20 give 79 | 1536 = 1615. The low part is at most 79, so the two don't overlap.
                map.SetRenderData(row, col, GridLayerData.CreateByUZipCode((uint)(15 + 32 * (row / 40 % 3) | col % 14 << 8)));
                // The largest value, at row 999 and column 999, is 17 + 176 + 4 = 197, which still
                // fits a byte.
                map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, col)] = (byte)(0x11 + row / 90 * 16 + col / 200);
            }
        }

        for (var i = 0; i < ObjectCount; i++)
        {
            var position = new Vector3(random.NextSingle(), 0, random.NextSingle()) * (Size * GridSceneDefine.GRID_SIZE);
            map.grid_obj_dic[i] = new GridObjData { path_type = 2, sub_type = (byte)random.Next(9), pos = position };
        }
    }
}
