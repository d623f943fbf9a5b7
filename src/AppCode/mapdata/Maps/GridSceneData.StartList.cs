using Plugins.Utils;

namespace GameEngine.SceneNS;

// Triples of numbers that the cliff editor stores next to the map, in a file with a single line such as "12-40-3,15-41-3".
public sealed partial class GridSceneData
{
    /// <summary>{0} is the project's data folder, {1} the setting "cliff_map_id".</summary>
    public const string path = "{0}/Resources/Data/GridScene/txt/start_cliff_{1}.txt";

    public List<Vector3i> all_start_list = [];

    /// <summary>Null if no engine is running or the setting is missing. In that case there is no file.</summary>
    private static string? StartListPath =>
        Engine.IsRunning && Engine.Current.Settings.GetText("cliff_map_id") is { Length: > 0 } id ? string.Format(path, "Assets", id) : null;

    /// <summary>Reloads the list; empty if there is no file.</summary>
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

    /// <summary>Returns the file's content without line breaks; empty if there is no file.</summary>
    public static string readTxtFile() =>
        StartListPath is { } file && FileUtils.IsFileExists(file) ? FileUtils.ReadTxtFromFile(file)?.ReplaceLineEndings("") ?? "" : "";

    public static void writeTxtFile(string str)
    {
        if (StartListPath is { } file)
            FileUtils.CreateTxtFile(file, str + Environment.NewLine);
    }
}
