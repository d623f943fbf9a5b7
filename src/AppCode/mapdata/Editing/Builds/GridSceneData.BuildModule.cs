namespace GameEngine.SceneNS;

// Exports the buildings as a Lua module of constants for the game's scripts.
public sealed partial class GridSceneData
{
    /// <summary>Writes no file if the map has no buildings.</summary>
    public void SaveGridBuildLuaFile(int map_id)
    {
        if (grid_build_dic.Count == 0)
            return;

        LuaModuleFile.WriteConfig($"BaseData_GridBuild_{map_id}", text =>
        {
            foreach (var (cell, build) in grid_build_dic)
                WriteBuild(text, cell, build);
        });
    }

    private static void WriteBuild(TextWriter text, int cell, GridBuildInfo build)
    {
        text.Write($"\t[{cell}] = {{rc_index={cell}, main_type={build.main_type}, sub_type={build.sub_type + 1}, level={build.level}, ");
        text.Write($"custom_name={LuaModuleFile.Quote(build.custom_name)}, owner_manor={build.owner_guild}, ");
        if (build.template_id != 0)
            text.Write($"template_id={build.template_id}, ");
        if (build.event_id != 0)
            text.Write($"event_id={build.event_id}, ");
        text.WriteLine("},");
    }
}
