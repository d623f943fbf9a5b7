namespace GameEngine.SceneNS;

// Exports the map for the game's server. The data must be loaded first.
public sealed partial class GridServerDataMgr
{
    private const string StateFile = ServerFiles.Folder + "server_state_data.txt";
    private const string VersionFile = ServerFiles.Folder + "server_ver_data.txt";
    private const string BornExceptFile = ServerFiles.Folder + "born_except_data.txt";

    /// <summary>Exports everything except for roads, terrain elements and buildings with their owners.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    public void SaveServerFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        GridBornDataMgr.instance.Hold(map_id);
        var number = ServerFiles.NumberOf(map_id, res_ver);
        ServerFiles.MakeFolder(number);
        WriteStates(number);
        ServerFiles.Write(VersionFile, number, text =>
            text.WriteLine($"{{{{map_ver,{map_id}}},{{res_ver,{res_ver}}},{{map_size,{map_size}}}}};"));
        WriteBuildHeader(number, ver_str);
        WritePlayers(number, static type => type != GridBuildServerData.PlayerType);
        WriteBuilds(number, withFoundations: false, "服务器资源数据数量2 ");
        WriteBornExcept(map_id, number);
    }

    /// <summary>Exports the cells of all states.</summary>
    /// <param name="ver_str">Unused, like <paramref name="map_size"/>.</param>
    public void SaveServerStateFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        var number = ServerFiles.NumberOf(map_id, res_ver);
        ServerFiles.MakeFolder(number);
        WriteStates(number);
    }

    /// <summary>For each state in which new players start, exports the cells on which they can't start.</summary>
    /// <param name="ver_str">Unused, like <paramref name="map_size"/>.</param>
    public void SaveServerBornExceptFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        GridBornDataMgr.instance.Hold(map_id);
        WriteBornExcept(map_id, ServerFiles.NumberOf(map_id, res_ver));
    }

    private void WriteStates(int number) => ServerFiles.Write(StateFile, number, text =>
    {
        foreach (var (state, data) in _data_list)
            WriteCells(text, $"{state}-[", data.rc_list ?? [], "];");
    });

    private void WriteBornExcept(int map_id, int number)
    {
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        var birthCells = GridBornDataMgr.instance._data_list;
        ServerFiles.Write(BornExceptFile, number, text =>
        {
            foreach (var (state, data) in _data_list.Where(state => state.Key <= bornStates))
                WriteCells(text, $"{state}-[", data.rc_list?.Where(cell => !birthCells.Contains(cell)) ?? [], "];");
        });
    }

    /// <summary>
    /// Writes a line with a list of cells. The list can be very long, so the line is written in parts instead of as a single string.
    /// </summary>
    private static void WriteCells(TextWriter text, string head, IEnumerable<int> cells, string tail)
    {
        text.Write(head);
        Span<char> digits = stackalloc char[11];
        var isFirst = true;
        foreach (var cell in cells)
        {
            if (!isFirst)
                text.Write(',');
            isFirst = false;
            cell.TryFormat(digits, out var length);
            text.Write(digits[..length]);
        }

        text.WriteLine(tail);
    }
}
