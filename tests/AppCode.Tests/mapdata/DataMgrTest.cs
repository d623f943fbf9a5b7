using AppCode.Tests.resources;
using GameEngine.GameData;

namespace AppCode.Tests.mapdata;

/// <summary>Base of tests that save the data of a manager and load it again.</summary>
public abstract class DataMgrTest : ResTest
{
    private protected T Reload<T>(T manager) where T : BaseDataMgr, new()
    {
        var read = new T();
        Pack(read.bin_name, ("data.bytes", manager.WriteFullData()));
        var isReady = false;
        read.LoadFullData(() => isReady = true, loadFromXML: false);
        _game.RunFramesUntil(() => isReady);
        return read;
    }

    private protected T ReloadXml<T>(T manager) where T : BaseDataMgr, new()
    {
        manager.real_xml_name = Path.Combine(Package, "manager.xml");
        manager.SaveXMLData();
        var read = new T { real_xml_name = manager.real_xml_name };
        read.LoadXMLData();
        Assert.True(read.loadcomplete);
        return read;
    }
}
