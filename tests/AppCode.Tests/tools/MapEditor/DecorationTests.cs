using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class DecorationTests : ProjectTest
{
    private readonly GBigMapDataMgr _tiles = new();

    public DecorationTests() => Directory.CreateDirectory(Modules + "View/GBigMap");

    [Fact]
    public void Tiles_AreSavedToBothFiles_AndReadBack()
    {
        Load("""
            <Data>
              <TileData tile_id="12"><TileDic /></TileData>
              <TileData tile_id="2"><TileDic /></TileData>
              <!-- later ones win -->
              <TileData tile_id="12">
                <TileDic>
                  <SubTileInfo sub_tile_id="1"><ObjList><ObjInfo /><ObjInfo pos_x="-4" sprite_name="tree" /></ObjList></SubTileInfo>
                  <SubTileInfo sub_tile_id="3"><ObjList /></SubTileInfo>
                </TileDic>
              </TileData>
            </Data>
            """);
        _tiles.SaveXMLData();
        var text = File.ReadAllText(_tiles.xml_name);
        Assert.Contains("<ObjInfo pos_x=\"-4\" pos_y=\"0\" sprite_name=\"tree\" scale=\"0\" node_type=\"0\" />", text);
        Load(text);
        _tiles.SaveXMLData();
        Assert.Equal(text, File.ReadAllText(_tiles.xml_name));
        Assert.Equal(
            [
                "--[[", "\t* GBigMapData (auto generate, don't edit) ", "\t* 编辑器生成 ", "--]]", "GBigMapData = {",
                "\t[12] = {", "\t\t[1] = {", "\t\t},", "\t\t[3] = {", "\t\t},", "\t},", "\t[2] = {", "\t},", "}",
            ],
            LinesOf(Modules + "View/GBigMap/GBigMapData.lua"));
    }

    [Theory]
    [InlineData("<Other />")]
    [InlineData("<Data><TileData /></Data>")]
    [InlineData("<Data><TileData><TileDic><SubTileInfo /></TileDic></TileData></Data>")]
    public void LoadXMLData_Throws_WhenFileIsDamaged(string text)
    {
        Assert.Throws<XmlException>(() => Load(text));
        Assert.False(_tiles.loadcomplete);
    }

    private void Load(string text)
    {
        File.WriteAllText(_tiles.xml_name, text);
        _tiles.LoadXMLData(0);
    }
}
