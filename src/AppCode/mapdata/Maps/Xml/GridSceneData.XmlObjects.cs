using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes objects, decorations, roads, shores and cliffs as XML. In older files, roads and shores have an element for each square.
public sealed partial class GridSceneData
{
    private const string IndexName = "rc_index";
    private const string RoadCodeName = "道路标识";
    private const string RiverCodeName = "河岸标识";

    /// <summary>Returns the shared road tile for a code. Logs an error and returns an empty tile if the code is invalid.</summary>
    public static GridRoadData GetRoadByZipCode(string zip_code)
    {
        TileCode.TryParse(zip_code, out var code);
        return GridRoadData.GetShared(code);
    }

    public static GridRiverData GetRiverByZipCode(string zip_code)
    {
        var river = new GridRiverData();
        river.SetByZipCode(zip_code);
        return river;
    }

    private void ReadObjectsXml(XmlElement data_node)
    {
        grid_rcobj_dic = [];
        grid_obj_dic = [];
        foreach (var entry in data_node.ItemsOf("GridObjNode"))
        {
            var item = GridObjData.CreateByXml(entry);
            item.obj_uid = _obj_uid_helper.GetUniqueID();
            grid_obj_dic[item.obj_uid] = item;
            grid_rcobj_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteObjectsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridObjNode");
        foreach (var (uid, item) in SortByKey(grid_obj_dic))
        {
            var entry = section.AddChild(EntryName);
            item.writeToXML(entry);
            ResetGridObj(uid, GridObjData.CreateByXml(entry));
        }
    }

    private void ReadDetailsXml(XmlElement data_node)
    {
        grid_rcdetail_dic = [];
        foreach (var entry in data_node.ItemsOf("GridDetailNode"))
        {
            var item = GridDetailData.CreateByXml(entry);
            grid_rcdetail_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteDetailsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridDetailNode");
        foreach (var item in grid_rcdetail_dic.Values.SelectMany(static items => items))
            item.writeToXML(section.AddChild(EntryName));
    }

    /// <summary>Each square gets its own instance, because edits modify it.</summary>
    private void ReadRoadsXml(XmlElement data_node)
    {
        grid_rcroad_dic = [];
        grid_road_dic = [];
        foreach (var entry in data_node.ItemsOf("GridRoadNode"))
            AddCell(grid_road_dic, grid_rcroad_dic, ReadIndex(entry), GridRoadData.CreateByXml(entry));

        foreach (var entry in data_node.ItemsOf("GridRoadNodeZip"))
        {
            var code = XMLUtils.getNodeAttributeStr(entry, RoadCodeName, "");
            foreach (var index in ReadCells(entry))
            {
                var road = new GridRoadData();
                road.SetByZipCode(code);
                AddCell(grid_road_dic, grid_rcroad_dic, index, road);
            }
        }
    }

    private void WriteRoadsXml(XmlElement data_node)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, road) in grid_road_dic)
            cells.GetOrAdd(road.GenZipCode()).Add(index);
        WriteGroups(data_node.AddChild("GridRoadNodeZip"), cells, static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RoadCodeName, code));
    }

    private void ReadRiversXml(XmlElement data_node)
    {
        grid_rcriver_dic = [];
        grid_river_dic = [];
        foreach (var entry in data_node.ItemsOf("GridRiverNode"))
            AddCell(grid_river_dic, grid_rcriver_dic, ReadIndex(entry), GridRiverData.CreateByXml(entry));

        foreach (var entry in data_node.ItemsOf("GridRiverNodeZip"))
        {
            var river = GetRiverByZipCode(XMLUtils.getNodeAttributeStr(entry, RiverCodeName, ""));
            foreach (var index in ReadCells(entry))
                AddCell(grid_river_dic, grid_rcriver_dic, index, river);
        }
    }

    private void WriteRiversXml(XmlElement data_node)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, river) in grid_river_dic)
            cells.GetOrAdd(river.GenZipCode()).Add(index);
        WriteGroups(data_node.AddChild("GridRiverNodeZip"), cells, static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RiverCodeName, code));
    }

    private void ReadCliffsXml(XmlElement data_node)
    {
        grid_rccliff_dic = [];
        grid_cliff_dic = [];
        foreach (var entry in data_node.ItemsOf("GridCliffNode"))
            AddCell(grid_cliff_dic, grid_rccliff_dic, ReadIndex(entry), GridCliffData.CreateByXml(entry));
    }

    private void WriteCliffsXml(XmlElement data_node)
    {
        var section = data_node.AddChild("GridCliffNode");
        foreach (var (index, cliff) in grid_cliff_dic)
        {
            var entry = section.AddChild(EntryName);
            XMLUtils.setNodeAttributeInt(entry, IndexName, index);
            cliff.writeToXML(entry);
        }
    }

    private static int ReadIndex(XmlElement entry) => XMLUtils.getNodeAttributeInt(entry, IndexName, 0);
}
