using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The settings for zooming into cities, and the detail objects that appear during the zoom, by <see cref="ImportUid"/>.</summary>
public sealed class GridScaleItemDataMgr : BaseDataMgr
{
    private const int BattleBuildingType = 13;
    private const int PlayerBuildingSubType = 4;

    private static GridScaleItemDataMgr? s_instance;

    private readonly Dictionary<int, ScaleItemInfo> _itemsByUid = [];
    private GridScaleCtrlData? _normalZoom;
    private GridScaleCtrlData? _battleZoom;

    public GridScaleItemDataMgr() => Init();

    public static GridScaleItemDataMgr instance => s_instance ??= new GridScaleItemDataMgr();

    /// <param name="city_battle_type">0 for the normal zoom, any other value for the zoom into a battle.</param>
    public static GridScaleCtrlData? GetCtrlData(int city_battle_type) =>
        city_battle_type == 0 ? instance._normalZoom : instance._battleZoom;

    public void SetCtrlData(GridScaleCtrlData normal, GridScaleCtrlData battle) =>
        (_normalZoom, _battleZoom) = (normal, battle);

    public bool IsItemExsit(int uid) => _itemsByUid.ContainsKey(uid);

    public ScaleItemInfo? GetItemInfo(int uid) => _itemsByUid.GetValueOrDefault(uid);

    /// <summary>Returns the UID if it exists, otherwise the UID of a substitute; 0 if there is none.</summary>
    public int CheckItemUIDWithDefault(int uid) => HasItem(uid) ? uid : GetDefaultInfo(ImportUid.GetUIDSplit(uid));

    /// <summary>
    /// Returns the UID of a substitute; 0 if there is none. Tries variant 1 first, then subtype 1 for players' buildings, and finally the
    /// lowest level or the first direction.
    /// </summary>
    /// <param name="parts">The result of <see cref="ImportUid.GetUIDSplit"/>. It is modified.</param>
    public int GetDefaultInfo(int[] parts)
    {
        if (parts[^1] != 1)
        {
            parts[^1] = 1;
            if (ImportUid.GetImportUIDBySplit(parts) is var variant && HasItem(variant))
                return variant;
        }

        if (parts[0] == ImportUid.BuildingType && parts[1] == PlayerBuildingSubType)
        {
            parts[2] = 1;
            if (ImportUid.GetImportUIDBySplit(parts) is var plain && HasItem(plain))
                return plain;
        }

        // The index of the part that contains the level or direction, and the lowest value of that part.
        var (part, first) = parts[0] switch { BattleBuildingType => (1, 1), ImportUid.BuildingType => (3, 1), _ => (1, 0) };
        if (parts[part] == first)
            return 0;

        parts[part] = first;
        return ImportUid.GetImportUIDBySplit(parts) is var last && HasItem(last) ? last : 0;
    }

    public void CreateItemInfo(int import_uid)
    {
        if (!_itemsByUid.TryAdd(import_uid, new ScaleItemInfo(import_uid)))
            GameLogger.Error("cant happen");
    }

    public void ClearData()
    {
        _normalZoom = null;
        _battleZoom = null;
        _itemsByUid.Clear();
    }

    protected override void InitDataBase()
    {
        xml_name = real_xml_name = "Assets/Resources/Data/GridScene/GridSceneXMLData_ScaleItem.xml";
        bin_name = real_bin_name = "Data/GridScene/GridSceneParamData_ScaleItem.assetbundle";
        full_bin_file = real_full_bin_file = "Assets/Resources/Data/GridScene/GridSceneParamData_ScaleItem.bytes";
        DATA_HEAD_STR = "SCALEITEM_DATA";
    }

    /// <summary>Keeps the zoom settings when loading an XML file, because the file may not contain them.</summary>
    protected override void ResetDataImpl()
    {
        if (load_from_xml)
            _itemsByUid.Clear();
        else
            ClearData();
    }

    protected override void ReadDataImpl(DataReader reader, int version)
    {
        _normalZoom = GridScaleCtrlData.CreateByFile(reader);
        _battleZoom = GridScaleCtrlData.CreateByFile(reader);
        for (var left = reader.ReadInt32(); left > 0; left--)       // if the file is truncated, the first items are kept
            Add(ScaleItemInfo.CreateByFile(reader));
    }

    protected override void WriteDataImpl(BinaryWriter writer)
    {
        if (_normalZoom == null || _battleZoom == null)
            throw new InvalidOperationException("The settings for the normal zoom or for the zoom into battles are missing.");

        _normalZoom.writeFile(writer);
        _battleZoom.writeFile(writer);
        writer.WriteList(_itemsByUid.Values, static (to, item) => item.writeFile(to));
    }

    protected override void ReadFromXMLImpl(XmlDocument document)
    {
        if (document["Data"] is not { } root)
            return;

        if (root["NormalCtrlData"] is { } normal)
            _normalZoom = GridScaleCtrlData.CreateByXml(normal);
        if (root["BattleCtrlData"] is { } battle)
            _battleZoom = GridScaleCtrlData.CreateByXml(battle);
        foreach (var node in root.ItemsOf("ItemDataList"))
            Add(ScaleItemInfo.CreateByXml(node));
    }

    protected override void SaveXMLImpl(XmlDocument document)
    {
        var root = document.AddChild("Data");
        var (normal, battle) = (root.AddChild("NormalCtrlData"), root.AddChild("BattleCtrlData"));
        _normalZoom?.writeToXML(normal);
        _battleZoom?.writeToXML(battle);
        var list = root.AddChild("ItemDataList");
        foreach (var item in _itemsByUid.Values)
            item.writeToXML(list.AddChild("ScaleItemData"));
    }

    private bool HasItem(int uid) => uid != 0 && _itemsByUid.ContainsKey(uid);

    private void Add(ScaleItemInfo item) => _itemsByUid[item.import_uid] = item;
}
