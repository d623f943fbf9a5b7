using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The cells of a map on which new players can start.</summary>
public sealed class GridBornDataMgr : MapFileMgr
{
    private const string CellsAttribute = "rc_list";

    private static GridBornDataMgr? s_instance;

    /// <summary>The RC indices of the cells.</summary>
    public readonly HashSet<int> _data_list = [];

    public GridBornDataMgr() => s_instance = this;

    public static GridBornDataMgr instance => s_instance ?? new GridBornDataMgr();

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_Born_{0}.xml";

    public void ClearData() => _data_list.Clear();

    public void SaveXMLData(int map_id) => WriteXml(map_id);

    private protected override void ResetData() => ClearData();

    private protected override void ReadData(XmlElement data) =>
        _data_list.UnionWith(XMLUtils.getNodeAttributeIntList(data, CellsAttribute) ?? []);

    private protected override void WriteData(XmlElement data) => XMLUtils.setNodeAttributeIntList(data, CellsAttribute, [.. _data_list]);
}
