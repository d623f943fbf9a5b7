/*
 * Checks that the buildings of a map are saved as a Lua module, both by comparing the written text
 * and by running the module as a script.
 */
using AppCode.Tests.tools.MapEditor;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

public sealed class BuildModuleTests : ProjectTest
{
    [Fact]
    public void SaveGridBuildLuaFile_WritesModuleForScripts()
    {
        var map = new GridSceneData();
        map.InitDefault(200);
        map.SaveGridBuildLuaFile(7);
        // Without buildings, no file is written.
        Assert.Empty(Directory.GetFiles(Modules));

        map.AddGridBuild(0, 7, 8, 2, 1, 0, null, false, false, 0, 0);
        // The saved sub type is one more than the argument: 2 becomes 3 and 0 becomes 1. The
        // name's backslash, quote and line break have to be escaped to survive loading.
        map.AddGridBuild(0, 8, 4, 0, 3, 9, "a\\\"\r\n", false, false, 5, 6);
        map.SaveGridBuildLuaFile(7);
        Assert.Contains(
            "\t[7] = {rc_index=7, main_type=8, sub_type=3, level=1, custom_name=\"\", owner_manor=0, }," + Environment.NewLine,
            File.ReadAllText(Modules + "BaseData_GridBuild_7.lua"));
        Assert.Equal("a\\\"\r\n", RunModule("BaseData_GridBuild_7", "Config[8].custom_name"));
        Assert.Equal("4 1 3 9 5 6", Run("""
            local row = BaseData_GridBuild_7.Config[8]
            return table.concat({ row.main_type, row.sub_type, row.level, row.owner_manor, row.template_id, row.event_id }, ' ')
            """));
    }
}
