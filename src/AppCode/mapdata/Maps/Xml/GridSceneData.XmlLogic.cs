using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes the states of cells and the cities in the editor's XML format.
public sealed partial class GridSceneData
{
    private const string StateDefaultsName = "州郡块信息";
    private const string StateName = "州郡归属";
    private const string OrderKeyName = "Key";
    private const string OrderValueName = "Value";

    private void ReadLogicXml(XmlElement data_node)
    {
        rc_fullstate_default_arr = ReadDefaults(data_node, StateDefaultsName, LogicBlocks);
        fullstate_order_dic = [];
        foreach (var entry in data_node.ItemsOf("GridStateOrderNode"))
            fullstate_order_dic[XMLUtils.getNodeAttributeByte(entry, OrderKeyName, 0)] = XMLUtils.getNodeAttributeByte(entry, OrderValueName, 0);

        grid_fullstate_dic = new CellTable<byte>();
        foreach (var entry in data_node.ItemsOf("GridFullStateNode"))
        {
            var state = XMLUtils.getNodeAttributeByte(entry, StateName, 0);
            foreach (var index in ReadCells(entry))
                grid_fullstate_dic[index] = state;
        }

        ReadCitiesXml(data_node);
    }

    private void WriteLogicXml(XmlElement data_node)
    {
        GenRCSubStateDefalutArr();
        XMLUtils.setNodeAttributeByteList(data_node, StateDefaultsName, rc_fullstate_default_arr);
        var cells = GroupStates();
        WriteGroups(data_node.AddChild("GridFullStateNode"), cells, static (entry, state) => XMLUtils.setNodeAttributeByte(entry, StateName, state));

        // States that no longer have any cells keep their old position in the sort order.
        byte order = 0;
        foreach (var state in cells.Keys)
            fullstate_order_dic[state] = order++;
        var orders = data_node.AddChild("GridStateOrderNode");
        foreach (var (state, position) in fullstate_order_dic)
        {
            var entry = orders.AddChild(EntryName);
            XMLUtils.setNodeAttributeByte(entry, OrderKeyName, state);
            XMLUtils.setNodeAttributeByte(entry, OrderValueName, position);
        }

        WriteCitiesXml(data_node);
    }

    /// <summary>Adds the cities of the file. Existing cities that aren't in the file are kept.</summary>
    private void ReadCitiesXml(XmlElement data_node)
    {
        grid_rc_npccity_dic = [];
        npccity_owns_dic = [];
        foreach (var entry in data_node.ItemsOf("GridNPCCityNode"))
            AddCity(GridNpcCityData.CreateByXml(entry));
    }

    private void AddCity(GridNpcCityData city)
    {
        grid_npccity_dic[city.cfg_id] = city;
        grid_rc_npccity_dic.GetOrMake(GridSceneDefine.CalcObjRC(city.rc_index))[city.rc_index] = city.cfg_id;
        AddOwns(city, city.cfg_id);
        if (city.use_template)
            AddToRange(city);
    }

    private void WriteCitiesXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridNPCCityNode");
        foreach (var city in grid_npccity_dic.Values)
            city.writeToXML(section.AddChild(EntryName));
    }
}
