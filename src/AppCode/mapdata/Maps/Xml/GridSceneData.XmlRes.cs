using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Reads and writes resource points and buildings in the editor's XML format.
public sealed partial class GridSceneData
{
    private const string PointsSection = "GridResNode";
    private const string VersionName = "版本";
    private const string PointsStateName = "州归属";
    private const string KindName = "type_lv";

    private void ReadResourcesXml(XmlElement data_node)
    {
        grid_res_dic = [];
        if (data_node[PointsSection] is { } section)
            version_str = XMLUtils.getNodeAttributeStr(section, VersionName, "");
        foreach (var entry in data_node.ItemsOf(PointsSection))
        {
            var points = grid_res_dic.GetOrMake(XMLUtils.getNodeAttributeByte(entry, PointsStateName, 0));
            foreach (var kind in entry.ChildNodes.OfType<XmlElement>())
            {
                var info = PointOf(XMLUtils.getNodeAttributeInt(kind, KindName, 0));
                foreach (var index in ReadCells(kind))
                    points[index] = info;
            }
        }

        grid_build_dic = [];
        foreach (var entry in data_node.ItemsOf("GridBuildNode"))
            grid_build_dic[ReadIndex(entry)] = GridBuildInfo.CreateByXml(entry);
        _buildingCount = grid_build_dic.Count;
        InvalidateItems();
    }

    private void WriteResourcesXml(XmlElement data_node, bool new_ver_time)
    {
        if (new_ver_time || string.IsNullOrEmpty(version_str))
            version_str = Engine.Current.Clock.LocalNow.ToString("MMddHHmm");
        var section = data_node.AddChild(PointsSection);
        XMLUtils.setNodeAttributeStr(section, VersionName, version_str);
        foreach (var (state, points) in grid_res_dic)
        {
            var entry = section.AddChild("StateResNode");
            XMLUtils.setNodeAttributeByte(entry, PointsStateName, state);
            WriteGroups(entry, GroupKinds(points), static (node, kind) => XMLUtils.setNodeAttributeInt(node, KindName, kind), "TypeLvNode");
        }

        GameConsole.Error($"客户端资源数量 {grid_res_dic.Values.Sum(static points => points.Count)}");

        var builds = data_node.AddChild("GridBuildNode");
        foreach (var (index, build) in grid_build_dic)
        {
            var entry = builds.AddChild("BuildInfo");
            XMLUtils.setNodeAttributeInt(entry, IndexName, index);
            build.writeToXML(entry);
        }

        GameConsole.Error($"客户端建筑数量 {grid_build_dic.Count}");
    }
}
