using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes the visible part of a map in the editor's XML format. The border is only stored in the game's file.
public sealed partial class GridSceneData
{
    private const string SceneIdName = "场景编号";
    private const string WidthName = "GRID_W";
    private const string HeightName = "GRID_H";
    private const string RandomName = "随机种子";
    private const string GroundDefaultsName = "默认块信息";
    private const string GroundName = "渲染图层";

    private const int DefaultSize = 100;

    /// <summary>Returns the width and height of a map in cells. The value isn't validated.</summary>
    internal static int SizeOf(XmlElement data_node) => XMLUtils.getNodeAttributeInt(data_node, HeightName, DefaultSize);

    private void ReadRenderXml(XmlElement data_node)
    {
        scene_id = XMLUtils.getNodeAttributeInt(data_node, SceneIdName, 0);
        SetSize(SizeOf(data_node));
        render_random = XMLUtils.getNodeAttributeInt(data_node, RandomName, 0);
        camera_data = GridSceneCameraData.CreateByXml(data_node);

        rc_render_default_arr = ReadDefaults(data_node, GroundDefaultsName, RenderBlocks);
        grid_render_dic = new CellTable<int>();
        foreach (var entry in data_node.ItemsOf("GridRenderZip"))
        {
            var ground = GridLayerData.CreateByUZipCode((uint)XMLUtils.getNodeAttributeULong(entry, GroundName, 0)).Number;
            foreach (var index in ReadCells(entry))
                grid_render_dic[index] = ground;
        }

        ReadObjectsXml(data_node);
        ReadDetailsXml(data_node);
        ReadRoadsXml(data_node);
        ReadRiversXml(data_node);
        ReadCliffsXml(data_node);
        set_all_start_list();
    }

    /// <summary>
    /// The XML file stores the camera and objects with fewer digits. The map adopts the rounded values, so that the game's file will
    /// contain the same values.
    /// </summary>
    private void WriteRenderXml(XmlElement data_node)
    {
        XMLUtils.setNodeAttributeInt(data_node, SceneIdName, scene_id);
        XMLUtils.setNodeAttributeInt(data_node, WidthName, scene_size);
        XMLUtils.setNodeAttributeInt(data_node, HeightName, scene_size);
        XMLUtils.setNodeAttributeInt(data_node, RandomName, render_random);
        camera_data.writeToXML(data_node);
        camera_data = GridSceneCameraData.CreateByXml(data_node);

        GenRCRenderDefalutArr();
        XMLUtils.setNodeAttributeByteList(data_node, GroundDefaultsName, rc_render_default_arr);
        var squares = new Dictionary<int, List<int>>();
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
                squares.GetOrMake(GetRenderData(row, col).Number).Add(GridSceneDefine.GetDataIDByRC(row, col));
        }

        WriteGroups(data_node.AddChild("GridRenderZip"), squares, static (entry, ground) =>
            XMLUtils.setNodeAttributeULong(entry, GroundName, GridLayerData.ByNumber(ground).genUZipCode()));

        WriteObjectsXml(data_node);
        WriteDetailsXml(data_node);
        WriteRoadsXml(data_node);
        WriteRiversXml(data_node);
        WriteCliffsXml(data_node);
    }
}
