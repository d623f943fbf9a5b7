using System.Xml;
using GameEngine.GameData;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GT_BuildEffectDataTests
{
    [Fact]
    public void BuildEffects_RoundTripThroughGameFileAndXml()
    {
        var effects = new GT_BuildEffectData { order_id = 7 };
        for (var i = 0; i < 3; i++)
            effects.AddEffectInfo();
        effects.SetEffectInfo(0, 5, "Fire");
        effects.SetEffectInfo(2, 6, "Smoke");
        effects.RemoveEffectInfo(1);
        Assert.Equal((2, "Smoke"), (effects.eff_cnt, effects.GetEffName(1)));

        var file = DataFile.Write("", 1, effects.writeFile);
        Assert.True(DataFile.TryRead("", file, "",
            (reader, _) => Assert.Equivalent(effects, GT_BuildEffectData.CreateByFile(reader), strict: true)));

        var node = new XmlDocument().CreateElement("node");
        effects.writeToXML(node);
        Assert.Equivalent(effects, GT_BuildEffectData.CreateByXml(node), strict: true);

        var bind = new GT_BuildEffectBindData { bind_order_id = 3 };
        bind.SetBindInfo(4, 5);
        bind.writeToXML(node);
        Assert.Equivalent(bind, GT_BuildEffectBindData.CreateByXml(node), strict: true);
    }
}
