using GameEngine.GameData;

namespace AppCode.Tests.mapdata;

public class GridScaleItemDataMgrTests : DataMgrTest
{
    [Fact]
    public void ZoomSettings_RoundTripThroughGameFileAndXml()
    {
        var manager = MakeManager(100000001, 304010101);
        manager.GetItemInfo(100000001)!.sub_item_list.Add(MakeSubItem());
        manager.GetItemInfo(100000001)!.sub_item_list.Add(new ScaleSubItem { sub_type = 12 });

        var read = Reload(manager);
        Assert.Equal(manager.WriteFullData(), read.WriteFullData());
        Assert.Null(read.GetItemInfo(100000001)!.GetSubItem(1200, 0)!.pos_lerp_list);
        var fromXml = ReloadXml(manager);
        Assert.Equal(manager.WriteFullData(), fromXml.WriteFullData());

        // An XML file without zoom settings keeps the current ones.
        File.WriteAllText(fromXml.real_xml_name!, "<Data><ItemDataList><ScaleItemData import_uid='7' /></ItemDataList></Data>");
        fromXml.LoadXMLData();
        Assert.Equal(MakeManager(7).WriteFullData(), fromXml.WriteFullData());
        fromXml.ClearData();
        Assert.Throws<InvalidOperationException>(fromXml.WriteFullData);

        var item = read.GetItemInfo(100000001)!;
        item.ResetItemList();
        Assert.Null(item.GetSubItem(1200, 0));
    }

    [Fact]
    public void GameFile_HasExpectedBinaryFormat()
    {
        var manager = MakeManager(7);
        var part = MakeSubItem();
        part.scale_lerp_list = part.visible_lerp_list = null;
        manager.GetItemInfo(7)!.sub_item_list.Add(part);
        manager.SetCtrlData(
            new GridScaleCtrlData
            {
                camera_dist = 1, scene_scale = 2, army_scale = 3, battle_area_size = 4, effect_dist = 5, army_dist = 6,
                lerp_finish_dist = 7, lock_speed = 8, lock_curve = new Curve(new CurveKey(1, 2, 3, 4)), scale_speed = 9, back_speed = 10,
            },
            new GridScaleCtrlData());
        Assert.Equal(
            FileBytes.Of(
                "SCALEITEM_DATA", 1,
                1f, 2f, 3f, 4f, 5f, 6f, 7f, 8f, true, 1, 1f, 2f, 3f, 4f, 9f, false, 10f, false,
                0f, 0f, 0f, 0f, 0f, 0f, 0f, 0f, false, 0f, false, 0f, false,
                1, 7, 1, (byte)12, (byte)3, 0,
                2, 0, false, (byte)0, 0f, 0f, 0f, 50, true, 2, 0f, 0f, 0f, 0f, 1f, 1f, 2f, 2f, (byte)0, 0f, 0f, 10f,
                0, 0),
            manager.WriteFullData());
    }

    [Fact]
    public void TruncatedFile_KeepsCompleteItems_AndSkipsCallback()
    {
        var (read, isCalled) = (MakeManager(100000003), false);
        Pack(read.bin_name, ("data.bytes", MakeManager(100000001, 100000002).WriteFullData()[..^1]));
        read.LoadFullData(() => isCalled = true, loadFromXML: false);
        Until(() => read.loadcomplete);
        Assert.Equal((true, false, false), (read.IsItemExsit(100000001), read.IsItemExsit(100000002), isCalled));
        Assert.False(read.IsItemExsit(100000003));
    }

    [Fact]
    public void SaveFullData_KeepsOldFile_WhenControlDataIsMissing()
    {
        var manager = new GridScaleItemDataMgr { real_full_bin_file = Path.Combine(Package, "zoom.bytes") };
        File.WriteAllText(manager.real_full_bin_file, "old");
        Assert.Throws<InvalidOperationException>(manager.SaveFullData);
        Assert.Equal("old", File.ReadAllText(manager.real_full_bin_file));
    }

    [Theory]
    [InlineData(304050507, 304050501, 304050501, 304010501, 304010101)]
    [InlineData(304050507, 304010501, 304010501, 304010101)]
    [InlineData(304050507, 304010101, 304010101)]
    [InlineData(1300000203, 1300000101, 1300000101)]
    [InlineData(100000301, 100000001, 100000001)]
    [InlineData(100000301, 0, 100000302)]
    [InlineData(0, 1, 1)]
    [InlineData(0, 0)]
    public void CheckItemUIDWithDefault_FallsBackToSimilarItem(int uid, int expected, params int[] existing) =>
        Assert.Equal(expected, MakeManager(existing).CheckItemUIDWithDefault(uid));

    [Theory]
    [InlineData(399999999, 3, 99, 99, 99, 99)]
    [InlineData(400000000, 4, 0, 0)]
    public void ImportUid_SplitsAndJoins(int uid, params int[] parts)
    {
        Assert.Equal(parts, ImportUid.GetUIDSplit(uid));
        Assert.Equal(uid, ImportUid.GetImportUIDBySplit(parts));
    }

    [Theory]
    [InlineData(0, 0, 1, true)]
    [InlineData(25, 2.5f, 1.5f, true)]
    [InlineData(59, 10, 2.18f, true)]
    [InlineData(60, 10, 2.2f, false)]
    [InlineData(120, 10, 3, false)]
    public void SubItem_InterpolatesWithZoomPercent(int percent, float z, float scale, bool isVisible)
    {
        var part = MakeSubItem();
        Assert.Equal(z, part.GetCurPos(percent).Z, 0.001f);
        Assert.Equal(scale, part.GetCurScale(percent), 0.001f);
        Assert.Equal(isVisible, part.GetCurVisible(percent));
        Assert.Equal((Vector3.Zero, 1f, true), (new ScaleSubItem().GetCurPos(percent), new ScaleSubItem().GetCurScale(percent), new ScaleSubItem().GetCurVisible(percent)));
    }

    [Fact]
    public void GetCurPos_LogsError_BelowFirstKey()
    {
        var part = new ScaleSubItem();
        part.SetLerpInfo(LerpInfo.Position, 20, 1, 2, 3);
        Assert.Equal(new Vector3(1, 2, 3), part.GetCurPos(10));
        Assert.True(HasLogged("lerp cant happen"));
        Assert.Equal("[20]x:1.00 y:02 z:3.00", part.pos_lerp_list![0].GetDesc());
    }

    /// <summary>A part that moves away on a quadratic curve, grows, and is hidden from 60 percent on.</summary>
    private static ScaleSubItem MakeSubItem()
    {
        var part = new ScaleSubItem();
        part.CreateDefault(1203);
        part.SetLerpInfo(LerpInfo.Position, 50, 0, 0, 10);
        part.SetLerpInfo(LerpInfo.Scale, 100, 3, 0, 0);
        part.SetLerpInfo(LerpInfo.Visibility, 60, 0, 0, 0);
        part.pos_lerp_list![1].curve = new Curve(new CurveKey(0, 0, 0, 0), new CurveKey(1, 1, 2, 2));
        return part;
    }

    private static GridScaleItemDataMgr MakeManager(params int[] uids)
    {
        var manager = new GridScaleItemDataMgr();
        manager.SetCtrlData(new GridScaleCtrlData { scene_scale = 2, lock_curve = Curve.Linear }, new GridScaleCtrlData());
        foreach (var uid in uids)
            manager.CreateItemInfo(uid);
        return manager;
    }
}
