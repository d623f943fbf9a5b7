using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public sealed class MapCopyTests : ProjectMapTest
{
    private const int Source = 7;
    private const int Target = 9;

    [Fact]
    public void Copy_HasGroundStatesAndCities_ButNothingOfTheOpenMap()
    {
        Open(Source).grid_fullstate_dic[3002] = 0x21;
        Save();
        Open(8).grid_npccity_dic[5] = new GridNpcCityData { cfg_id = 5 };
        _maps.CloneData(Target, Source, 0);

        Assert.Equal(Target, _maps.map_id);
        var copy = Open(Target);
        Assert.Equal(0x21, copy.GetFullStateByRC(1, 2));
        Assert.Empty(copy.grid_npccity_dic);
        Assert.False(File.Exists(Maps + "GridSceneXMLData_Res_9_0.xml"));
    }

    [Fact]
    public void CopyOfAMissingMap_OrInAnotherSize_ChangesNothing()
    {
        Open(Source);
        Save();
        Game.Messages.Clear();
        _maps.CloneData(Target, 8, 0);
        Assert.Contains("GridSceneXMLData_Render_8.xml", Assert.Single(Errors()));
        _maps.CloneData(Target, Source, 10);
        _maps.DoubleSizeData(Target, Source, 2);
        Assert.Equal((3, Source), (Errors().Length, _maps.map_id));
        Assert.DoesNotContain(Files().Keys, static name => name.Contains('9'));
    }
}
