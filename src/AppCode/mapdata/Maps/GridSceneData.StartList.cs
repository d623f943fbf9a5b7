using Plugins.Utils;

namespace GameEngine.SceneNS;

// Triples that the cliff editor keeps beside the map, in a file of one line: "12-40-3,15-41-3".
public sealed partial class GridSceneData
{
    /// <summary>{0} is the project's data folder, {1} the setting "cliff_map_id".</summary>
    public const string path = "{0}/Resources/Data/GridScene/txt/start_cliff_{1}.txt";

    public List<Vector3i> all_start_list = [];

    /// <summary>None without an engine or the setting: then there is no such file.</summary>
    private static string? StartListPath =>
        Engine.IsRunning && Engine.Current.Settings.GetText("cliff_map_id") is { Length: > 0 } id ? string.Format(path, "Assets", id) : null;

    /// <summary>Reads the list anew; it is empty without a file.</summary>
    public void set_all_start_list()
    {
        all_start_list = [];
        foreach (var triple in readTxtFile().Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (triple.Split('-') is [var first, var second, var third, ..]
                && int.TryParse(first, out var x) && int.TryParse(second, out var y) && int.TryParse(third, out var z))
            {
                all_start_list.Add(new Vector3i(x, y, z));
            }
        }
    }

    public void save_all_start_list() =>
        writeTxtFile(string.Join(',', all_start_list.Select(static triple => $"{triple.x}-{triple.y}-{triple.z}")));

    /// <summary>The lines of the file as one; empty without a file.</summary>
    public static string readTxtFile() =>
        StartListPath is { } file && FileUtils.IsFileExists(file) ? FileUtils.ReadTxtFromFile(file)?.ReplaceLineEndings("") ?? "" : "";

    public static void writeTxtFile(string str)
    {
        if (StartListPath is { } file)
            FileUtils.CreateTxtFile(file, str + Environment.NewLine);
    }
}
