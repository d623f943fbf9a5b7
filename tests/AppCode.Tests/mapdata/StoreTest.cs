using AppCode.Tests.resources;
using GameEngine.GameData;

namespace AppCode.Tests.mapdata;

/// <summary>Base of tests that save the content of a store and load it again.</summary>
public abstract class StoreTest : ResTest
{
    private protected T Reload<T>(T store) where T : BaseDataMgr, new()
    {
        var read = new T();
        Pack(read.bin_name, ("data.bytes", store.WriteFullData()));
        var isReady = false;
        read.LoadFullData(() => isReady = true, loadFromXML: false);
        _game.RunFramesUntil(() => isReady);
        return read;
    }

    private protected T ReloadXml<T>(T store) where T : BaseDataMgr, new()
    {
        store.real_xml_name = Path.Combine(Package, "store.xml");
        store.SaveXMLData();
        var read = new T { real_xml_name = store.real_xml_name };
        read.LoadXMLData();
        Assert.True(read.loadcomplete);
        return read;
    }
}
