using AppCode.Tests.tools.MapEditor;
using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace AppCode.Tests.armies;

/// <summary>The XML files of the army editor.</summary>
public sealed class ArmyEditorFileTests : ProjectTest
{
    private const string Folder = "Assets/Resources/Data/";

    [Fact]
    public void Templates_RoundTripThroughEditorXml()
    {
        var store = new CharaSLGForceDataMgr();
        for (var id = 1; id <= 21; id++)
            store.SetData(id, null).InitPosByCount(4 + id % 2, (int)FORM_TYPE.FORM_ATTACK, default, true);
        var mixed = store.GetData(21)!;
        (mixed.desc, mixed.lv1_str, mixed.lv2_str, mixed.show_model, mixed.show_general_model) = ("spears", "3,4", "5", 6, 7);
        (mixed.model_type_count, mixed.model_id_arr) = (2, [8, 9]);
        mixed.unit_type_count = [[.. Enumerable.Range(0, 11)], [.. Enumerable.Range(5, 11)]];
        AssertRoundTrips(store, "SLGForce");
        Assert.Equal(("3,4", "5"), (store.GetData(21)!.lv1_str, store.GetData(21)!.lv2_str));

        // Without model types, the template has a single type with all soldiers of the first formation.
        File.WriteAllText(
            Folder + "SLGForce/SLGForceXMLData.xml", """<Data><!-- old --><NodeInfo 编号="7" 单位数量="5,3,3,3,3,3,3,3,3,3,3" /></Data>""");
        store.LoadFullData(null, loadFromXML: true);
        Assert.Equal((1, 10001), (store.GetDataNum(), store.GetData(7)!.model_id_arr.Single()));
        Assert.Equal(Enumerable.Repeat(5, 11), store.GetData(7)!.unit_type_count.Single());
    }

    [Fact]
    public void Clips_RoundTripThroughEditorXml()
    {
        var store = new CharaSLGAniDataMgr();
        for (var model = 1; model <= 21; model++)
        {
            store.SetDataTexCnt(model, model);
            store.SetModelShadowInfo(model, false, "", Vector3.Zero, Vector3.One, Vector3.Zero);
        }

        store.SetDataMeshCnt(3, 2);
        store.SetDataBoneAnimation(3, true);
        store.SetDataMatShader(3, 4);
        store.SetIsUseAnimDetail(3, true);
        store.SetModelShadowInfo(3, true, "spot", new Vector3(1, 2, 3), new Vector3(4, 5, 6), new Vector3(7, 8, 9));
        store.SetData(3, "walk", new SLGAniData
        {
            name = "walk", frame = 9, fps = 12, start_index = 30, startVec = Vector3.UnitX, stepVec = Vector3.One,
            is_loop = true, is_stay = true,
        });
        AssertRoundTrips(store, "SLGAni");
        Assert.Equal((4, true), (store.GetModelMatShader(3), store.GetIsUseAnimDetail(3)));
        Assert.Equal((9, 12), (store.GetAniData(3, "walk")!.frame, store.GetAniData(3, "walk")!.fps));
    }

    /// <summary>
    /// Asserts that the game file is the same whether it is written directly, with the XML file, or after loading the XML file.
    /// </summary>
    private void AssertRoundTrips<T>(ArmyDataMgr<T> store, string name) where T : class, IStoredRecord, new()
    {
        var file = $"{Folder}{name}/{name}ParamData.bytes";

        // Without a valid XML file, the store keeps its data and writes nothing.
        store.SaveFullDataEx();
        Directory.CreateDirectory(Folder + name);
        File.WriteAllText($"{Folder}{name}/{name}XMLData.xml", "<Data>");
        store.SaveFullDataEx();
        Assert.False(File.Exists(file));

        store.SaveXMLData();
        store.SaveFullData();
        var bytes = File.ReadAllBytes(file);
        File.Delete(file);
        store.SaveFullDataEx();
        Assert.Equal(bytes, File.ReadAllBytes(file));

        // Loads 20 records per frame.
        var isRead = false;
        store.LoadFullData(() => isRead = true, loadFromXML: true);
        Assert.Equal((true, false), (store.load_from_xml, isRead));
        Game.RunFrames(2);
        Assert.True(isRead);
        File.Delete(file);
        store.SaveFullData();
        Assert.Equal(bytes, File.ReadAllBytes(file));
    }
}
