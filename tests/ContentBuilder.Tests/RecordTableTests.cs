using System.Runtime.CompilerServices;
using Artwork.Stories;
using GameEngine.GameData;
using GameEngine.GuideNS;

namespace ContentBuilder.Tests;

public sealed class RecordTableTests
{
    [Fact]
    public void Guide_IsPackedFromTheEditorsText()
    {
        var guide = new GuideData();
        Assert.True(DataFile.Read("", RecordTable.WriteGuides(Find("Guide/GuideParamData.assetbundle/GuideParamData.guides")), "GuideData", (reader, _) =>
        {
            Assert.Equal(1, reader.ReadInt32());
            ((IStoredRecord)guide).Read(reader);
        }));

        var farm = guide.GetStepDataArray()[1];
        Assert.Equal(["farm", "guide.farm"], farm.begin_commond_data.GetParamList()[0].param_string_array!);
        Assert.Equal([2], farm.end_conditon_data.GetParamList()[0].param_int_array!);
    }

    private static string Find(string name, [CallerFilePath] string here = "") =>
        Path.GetFullPath(Path.Combine(here, "../../../game/Data", name));
}
