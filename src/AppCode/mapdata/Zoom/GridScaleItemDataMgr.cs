using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>How the view zooms into cities, and the pieces that it then shows, by <see cref="ImportUid"/>.</summary>
public sealed class GridScaleItemDataMgr : BaseDataMgr
{
    private const int BattleBuild = 13;
    private const int Build = 3;
    private const int PlayerBuild = 4;

    private static GridScaleItemDataMgr? _instance;

    private readonly Dictionary<int, ScaleItemInfo> _data_dic = [];
    private GridScaleCtrlData? _normal_ctrl_data;
    private GridScaleCtrlData? _battle_ctrl_data;

    public GridScaleItemDataMgr() => Init();

    public static GridScaleItemDataMgr instance => _instance ??= new GridScaleItemDataMgr();

    /// <param name="city_battle_type">0 for the plain zoom, anything else for that into a battle.</param>
    public static GridScaleCtrlData? GetCtrlData(int city_battle_type) =>
        city_battle_type == 0 ? instance._normal_ctrl_data : instance._battle_ctrl_data;

    /// <summary>Sets both ways to zoom.</summary>
    public void SetCtrlData(GridScaleCtrlData normal, GridScaleCtrlData battle) =>
        (_normal_ctrl_data, _battle_ctrl_data) = (normal, battle);

    public bool IsItemExsit(int uid) => _data_dic.ContainsKey(uid);

    public ScaleItemInfo? GetItemInfo(int uid) => _data_dic.GetValueOrDefault(uid);

    /// <summary>The uid itself, or that of the piece that stands in for it; 0 without one.</summary>
    public int CheckItemUIDWithDefault(int uid) => IsHeld(uid) ? uid : GetDefaultInfo(ImportUid.GetUIDSplit(uid));

    /// <summary>
    /// Looks for a piece to stand in: the first variant, then for buildings a plainer one, for others the first direction.
    /// </summary>
    /// <param name="parts">As <see cref="ImportUid.GetUIDSplit"/> gives them; they are changed.</param>
    public int GetDefaultInfo(int[] parts)
    {
        if (parts[^1] != 1)
        {
            parts[^1] = 1;
            if (ImportUid.GetImportUIDBySplit(parts) is var variant && IsHeld(variant))
                return variant;
        }

        if (parts[0] == Build && parts[1] == PlayerBuild)
        {
            parts[2] = 1;
            if (ImportUid.GetImportUIDBySplit(parts) is var plain && IsHeld(plain))
                return plain;
        }

        // The part that tells level or direction, and its first value.
        var (part, first) = parts[0] switch { BattleBuild => (1, 1), Build => (3, 1), _ => (1, 0) };
        if (parts[part] == first)
            return 0;

        parts[part] = first;
        return ImportUid.GetImportUIDBySplit(parts) is var last && IsHeld(last) ? last : 0;
    }

    public void CreateItemInfo(int import_uid)
    {
        if (!_data_dic.TryAdd(import_uid, new ScaleItemInfo(import_uid)))
            GameLogger.Error("cant happen");
    }

    public void ClearData()
    {
        _normal_ctrl_data = null;
        _battle_ctrl_data = null;
        _data_dic.Clear();
    }

    protected override void InitDataBase()
    {
        xml_name = real_xml_name = "Assets/Resources/Data/GridScene/GridSceneXMLData_ScaleItem.xml";
        bin_name = real_bin_name = "Data/GridScene/GridSceneParamData_ScaleItem.assetbundle";
        full_bin_file = real_full_bin_file = "Assets/Resources/Data/GridScene/GridSceneParamData_ScaleItem.bytes";
        DATA_HEAD_STR = "SCALEITEM_DATA";
    }

    /// <summary>The editor's file may leave out how to zoom.</summary>
    protected override void ResetDataImpl()
    {
        if (load_from_xml)
            _data_dic.Clear();
        else
            ClearData();
    }

    protected override void ReadDataImpl(DataReader reader, int version)
    {
        _normal_ctrl_data = GridScaleCtrlData.CreateByFile(reader);
        _battle_ctrl_data = GridScaleCtrlData.CreateByFile(reader);
        for (var left = reader.ReadCount(8); left > 0; left--)
            Add(ScaleItemInfo.CreateByFile(reader));
    }

    protected override void WriteDataImpl(BinaryWriter writer)
    {
        if (_normal_ctrl_data == null || _battle_ctrl_data == null)
            throw new InvalidOperationException("The file needs both ways to zoom.");

        _normal_ctrl_data.writeFile(writer);
        _battle_ctrl_data.writeFile(writer);
        writer.WriteList(_data_dic.Values, static (to, item) => item.writeFile(to));
    }

    protected override void ReadFromXMLImpl(XmlDocument document)
    {
        if (document["Data"] is not { } root)
            return;

        if (root["NormalCtrlData"] is { } normal)
            _normal_ctrl_data = GridScaleCtrlData.CreateByXml(normal);
        if (root["BattleCtrlData"] is { } battle)
            _battle_ctrl_data = GridScaleCtrlData.CreateByXml(battle);
        foreach (var node in root.ItemsOf("ItemDataList"))
            Add(ScaleItemInfo.CreateByXml(node));
    }

    protected override void SaveXMLImpl(XmlDocument document)
    {
        var root = document.AddChild("Data");
        var (normal, battle) = (root.AddChild("NormalCtrlData"), root.AddChild("BattleCtrlData"));
        _normal_ctrl_data?.writeToXML(normal);
        _battle_ctrl_data?.writeToXML(battle);
        var list = root.AddChild("ItemDataList");
        foreach (var item in _data_dic.Values)
            item.writeToXML(list.AddChild("ScaleItemData"));
    }

    private bool IsHeld(int uid) => uid != 0 && _data_dic.ContainsKey(uid);

    private void Add(ScaleItemInfo item) => _data_dic[item.import_uid] = item;
}
