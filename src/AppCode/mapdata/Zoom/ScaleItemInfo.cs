using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Terrain, a border or a building that is displayed in detail when zooming in.</summary>
public sealed class ScaleItemInfo(int import_uid)
{
    /// <summary>See <see cref="ImportUid"/>.</summary>
    public int import_uid = import_uid;
    public List<ScaleSubItem> sub_item_list = [];

    /// <summary>The parts by <see cref="ScaleSubItem.GetSubUID"/>, for <see cref="GetSubItem"/>.</summary>
    private ILookup<int, ScaleSubItem>? _subItemsByKind;

    internal static ScaleItemInfo CreateByFile(DataReader reader)
    {
        var read = new ScaleItemInfo(reader.ReadInt32());
        for (var left = reader.ReadInt32(); left > 0; left--)
            read.sub_item_list.Add(ScaleSubItem.CreateByFile(reader));
        return read;
    }

    internal static ScaleItemInfo CreateByXml(XmlElement node) => new(XMLUtils.getNodeAttributeInt(node, "import_uid", 0))
    {
        sub_item_list = [.. node.ItemsOf("sub_item_list").Select(ScaleSubItem.CreateByXml)],
    };

    public void ResetItemList()
    {
        sub_item_list.Clear();
        _subItemsByKind = null;
    }

    /// <summary>
    /// Returns a part by type and by index among the parts of this type. After the first call, changes to the list are ignored until
    /// <see cref="ResetItemList"/> is called.
    /// </summary>
    public ScaleSubItem? GetSubItem(int sub_uid, int sub_order) =>
        (_subItemsByKind ??= sub_item_list.ToLookup(static item => item.GetSubUID()))[sub_uid].ElementAtOrDefault(sub_order);

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(import_uid);
        writer.WriteList(sub_item_list, static (to, item) => item.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "import_uid", import_uid);
        XMLUtils.setNodeAttributeInt(node, "sub_item_cnt", sub_item_list.Count);
        var list = node.AddChild("sub_item_list");
        foreach (var item in sub_item_list)
            item.writeToXML(list.AddChild("DataInfo"));
    }
}
