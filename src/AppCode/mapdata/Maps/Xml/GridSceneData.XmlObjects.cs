using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes objects, decorations, roads, shores and cliffs as XML. In older files, roads and shores have an element for each square.
public sealed partial class GridSceneData
{
    private const string RcIndexAttribute = "rc_index";
    private const string RoadCodeAttribute = "道路标识";
    private const string RiverCodeAttribute = "河岸标识";

    /// <summary>Returns the shared road tile for a code. Logs an error and returns an empty tile if the code is invalid.</summary>
    public static GridRoadData GetRoadByZipCode(string zip_code)
    {
        TileCode.TryParse(zip_code, out var code);
        return GridRoadData.GetSharedInstance(code);
    }

    public static GridRiverData GetRiverByZipCode(string zip_code)
    {
        var river = new GridRiverData();
        river.SetByZipCode(zip_code);
        return river;
    }

    private void ReadObjectsXml(XmlElement root)
    {
        grid_rcobj_dic = [];
        grid_obj_dic = [];
        foreach (var entry in root.ItemsOf("GridObjNode"))
        {
            var item = GridObjData.CreateByXml(entry);
            item.obj_uid = _obj_uid_helper.GetUniqueID();
            grid_obj_dic[item.obj_uid] = item;
            grid_rcobj_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteObjectsXml(XmlElement root)
    {
        var section = root.AddChild("GridObjNode");
        foreach (var (uid, item) in SortByKey(grid_obj_dic))
        {
            var entry = section.AddChild(EntryElement);
            item.writeToXML(entry);
            ResetGridObj(uid, GridObjData.CreateByXml(entry));
        }
    }

    private void ReadDetailsXml(XmlElement root)
    {
        grid_rcdetail_dic = [];
        foreach (var entry in root.ItemsOf("GridDetailNode"))
        {
            var item = GridDetailData.CreateByXml(entry);
            grid_rcdetail_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        }
    }

    private void WriteDetailsXml(XmlElement root)
    {
        var section = root.AddChild("GridDetailNode");
        foreach (var item in grid_rcdetail_dic.Values.SelectMany(static items => items))
            item.writeToXML(section.AddChild(EntryElement));
    }

    /// <summary>Each square gets its own instance, because edits modify it.</summary>
    private void ReadRoadsXml(XmlElement root)
    {
        grid_rcroad_dic = [];
        grid_road_dic = [];
        foreach (var entry in root.ItemsOf("GridRoadNode"))
            AddCellItem(grid_road_dic, grid_rcroad_dic, ReadRcIndex(entry), GridRoadData.CreateByXml(entry));

        foreach (var entry in root.ItemsOf("GridRoadNodeZip"))
        {
            var code = XMLUtils.getNodeAttributeStr(entry, RoadCodeAttribute, "");
            foreach (var index in ReadCells(entry))
            {
                var road = new GridRoadData();
                road.SetByZipCode(code);
                AddCellItem(grid_road_dic, grid_rcroad_dic, index, road);
            }
        }
    }

    private void WriteRoadsXml(XmlElement root)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, road) in grid_road_dic)
            cells.GetOrAdd(road.GenZipCode()).Add(index);
        WriteCellGroups(root.AddChild("GridRoadNodeZip"), cells,
            static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RoadCodeAttribute, code));
    }

    private void ReadRiversXml(XmlElement root)
    {
        grid_rcriver_dic = [];
        grid_river_dic = [];
        foreach (var entry in root.ItemsOf("GridRiverNode"))
            AddCellItem(grid_river_dic, grid_rcriver_dic, ReadRcIndex(entry), GridRiverData.CreateByXml(entry));

        foreach (var entry in root.ItemsOf("GridRiverNodeZip"))
        {
            var river = GetRiverByZipCode(XMLUtils.getNodeAttributeStr(entry, RiverCodeAttribute, ""));
            foreach (var index in ReadCells(entry))
                AddCellItem(grid_river_dic, grid_rcriver_dic, index, river);
        }
    }

    private void WriteRiversXml(XmlElement root)
    {
        var cells = new Dictionary<string, List<int>>();
        foreach (var (index, river) in grid_river_dic)
            cells.GetOrAdd(river.GenZipCode()).Add(index);
        WriteCellGroups(root.AddChild("GridRiverNodeZip"), cells,
            static (entry, code) => XMLUtils.setNodeAttributeStr(entry, RiverCodeAttribute, code));
    }

    private void ReadCliffsXml(XmlElement root)
    {
        grid_rccliff_dic = [];
        grid_cliff_dic = [];
        foreach (var entry in root.ItemsOf("GridCliffNode"))
            AddCellItem(grid_cliff_dic, grid_rccliff_dic, ReadRcIndex(entry), GridCliffData.CreateByXml(entry));
    }

    private void WriteCliffsXml(XmlElement root)
    {
        var section = root.AddChild("GridCliffNode");
        foreach (var (index, cliff) in grid_cliff_dic)
        {
            var entry = section.AddChild(EntryElement);
            XMLUtils.setNodeAttributeInt(entry, RcIndexAttribute, index);
            cliff.writeToXML(entry);
        }
    }

    private static int ReadRcIndex(XmlElement entry) => XMLUtils.getNodeAttributeInt(entry, RcIndexAttribute, 0);
}
