using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace AppCode.Tests.armies;

public sealed class ForceTemplateTests : ArmyTest
{
    private const string File = "Data/SLGForce/SLGForceParamData.assetbundle";

    [Theory]
    [InlineData(1, "-1.25,0", "1.25,0")]
    [InlineData(4, "-1.25,1.25 1.25,1.25 -1.25,-1.25 1.25,-1.25", "3.75,1.25")]
    [InlineData(5, "-1.25,0.625 0,0.625 1.25,0.625 -1.25,-0.625 0,-0.625", "2.5,0.625")]
    public void Grid_FillsRowsFromTheFront(int count, string units, string general)
    {
        var positions = MakeTemplate(1, count).forms[0]
            .Select(static slot => FormattableString.Invariant($"{slot.unit_pos.X},{slot.unit_pos.Z}"));
        Assert.Equal([.. units.Split(' '), general], positions);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void InitPosByCount_KeepsTemplate_WhenCountIsTooLarge(bool reset)
    {
        var data = MakeTemplate(1, 4);
        Assert.Throws<ArgumentOutOfRangeException>(() => data.InitPosByCount(4_500_001, 0, Vector3.Zero, reset));
        Assert.Throws<ArgumentOutOfRangeException>(() => data.InitPosTypeByCount(0, 4_500_001, 0));
        Assert.Equal((4, 5), (data.unit_count[0], data.forms[0].Length));
    }

    [Fact]
    public void ResetForms_BuildsFormationsFromUnitCounts()
    {
        var data = new SLGForceData { unit_count = [.. Enumerable.Range(0, 11)] };
        data.ResetForms();
        Assert.Equal(Enumerable.Range(1, 11), data.forms.Select(static slots => slots.Length));
        Assert.Equal(6, data.max_group[10]);
    }

    [Fact]
    public void SaveLVPosInfo_AssignsGroupsInRotation_FromTheCenter()
    {
        var data = MakeTemplate(1, 10);
        data.lv1_str = "0";
        data.SaveLVPosInfo();
        Assert.Equal(6, data.max_group[0]);
        var sorted = data.forms[0].Take(10).OrderBy(static slot => slot.dist).ToArray();
        Assert.Equal([0, 1, 2, 3, 4, 5, 0, 1, 2, 3], sorted.Select(static slot => slot.group));
        Assert.Same(data.forms[0][0], sorted[^1]);
    }

    [Fact]
    public void SavePosInfo_ReadsFormationFromUnits()
    {
        Place(ArmyType.Soldiers, 1000, UnitType.Unit, new Vector3(11, 0, 20));
        Place(ArmyType.Soldiers, 1001, UnitType.Unit, new Vector3(14, 0, 24));
        Place(ArmyType.Generals, 1101, UnitType.General, new Vector3(10, 0, 25));
        var data = MakeTemplate(1, 2);
        data.lv1_str = "1";
        data.SavePosInfo(0, Model, 10, 20);
        Assert.Equal([new(1, 0, 0), new(4, 0, 4), new(0, 0, 5)], data.forms[0].Select(static slot => slot.unit_pos));
        Assert.Equal((100, 10565), (data.forms[0][0].dist, data.forms[0][1].dist));
        Assert.InRange(data.forms[0][0].unit_dir.Y, 89.9f, 90.1f);
        Assert.False(HasLogged("位置编号错误"));

        // There is no unit for the third position.
        data.InitPosByCount(3, 0, new Vector3(-10, 0, -20), reset: false);
        Assert.Equal([new(1, 0, 0), new(4, 0, 4), default, new(0, 0, 5)], data.forms[0].Select(static slot => slot.unit_pos));
        data.SavePosInfo(0, Model, 10, 20);
        Assert.True(HasLogged("部队位置编号错误"));

        static void Place(ArmyType owner, ulong number, UnitType type, Vector3 position)
        {
            var unit = CharaSLGUnitMgr.instance.AddUnit(owner, number, Model, null, null, false, type, false);
            (unit.localPosition, unit.localEulerAngles) = (position, new Vector3(0, 90, 0));
        }
    }

    [Fact]
    public void Templates_RoundTripThroughGameFile()
    {
        var data = MakeTemplate(4, 3);
        data.model_type_count = 2;
        data.model_id_arr = [5, 6];
        data.unit_type_count = [[.. Enumerable.Repeat(1, 11)], [.. Enumerable.Repeat(2, 11)]];
        var copy = data.Clone();
        copy.unit_type_count[0][0] = copy.forms[0][0].group = 9;
        Assert.Equal((1, 0), (data.unit_type_count[0][0], data.forms[0][0].group));

        // More units than scripts can position.
        data.unit_count[10] = 10_001;
        data.forms[10] = [.. Enumerable.Range(0, 10_002).Select(static _ => new ForcePosData())];

        var bytes = DataFile.Write("SLGFORCE_DATA", 1, writer => writer.WriteList([data], static (to, one) => ((IStoredRecord)one).Write(to)));
        var read = Load(bytes, out var isCalled);
        Assert.True(isCalled);
        Assert.Equal(data.forms[3][3].unit_pos, read.GetData(4)!.forms[3][3].unit_pos);
        Assert.Equal(data.unit_type_count, read.GetData(4)!.unit_type_count);

        // Loading a truncated file also runs the callback, and logs an error.
        Load(bytes[..^5], out isCalled);
        Assert.True(isCalled);
        Assert.True(HasLogged("读取出错啦"));

        data.InitPosTypeByCount(2, 9, 0);
        Assert.Throws<InvalidDataException>(() => ((IStoredRecord)data).Write(new BinaryWriter(Stream.Null)));
    }

    private CharaSLGForceDataMgr Load(byte[] bytes, out bool isCalled)
    {
        Pack(File, ("SLGForceParamData.bytes", bytes));
        var store = new CharaSLGForceDataMgr();
        var called = false;
        store.LoadFullData(() => called = true, false);
        _game.RunFramesUntil(() => store.loadcomplete);
        isCalled = called;
        return store;
    }
}
