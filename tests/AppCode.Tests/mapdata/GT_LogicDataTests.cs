using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GT_LogicDataTests
{
    private readonly GT_LogicData _logic = new() { editor_range = 10, city_show_rc = new Vector2i(50, 51), door_cnt = 4 };

    public GT_LogicDataTests() => _logic.DoorCntChange();

    [Fact]
    public void Cell_HasOnlyOneRole()
    {
        var cell = new Vector2i(52, 50);
        Assert.True(_logic.AddLogicRC(2, cell));
        Assert.Equal(2, _logic.GetLogicType(cell));
        Assert.True(_logic.AddLogicRC(GT_LogicData.NoLogic, cell));
        Assert.Equal(GT_LogicData.NoLogic, _logic.GetLogicType(cell));
        Assert.Empty(_logic.door_sub_list[1].bound_set);

        _logic.RemoveLogicRC(GT_LogicData.NoLogic, cell);
        Assert.Equal(GT_LogicData.NoRole, _logic.GetLogicType(cell));
        Assert.True(_logic.AddLogicRC(2, new Vector2i(60, 51)));
        Assert.Equal(GT_LogicData.NoRole, _logic.GetLogicType(new Vector2i(60, 51)));
    }

    [Fact]
    public void HoldPoint_RequiresFreeNeighbors_AndReservesThem()
    {
        var cell = new Vector2i(50, 51);
        var neighbor = HexNeighbors.GetNeighbourRC(cell, 1);
        _logic.AddLogicRC(GT_LogicData.Center, neighbor);
        Assert.False(_logic.AddLogicRC(GT_LogicData.HoldPoint, cell));

        _logic.RemoveLogicRC(GT_LogicData.Center, neighbor);
        Assert.True(_logic.AddLogicRC(GT_LogicData.HoldPoint, cell));
        Assert.Equal(GT_LogicData.NextToHoldPoint, _logic.GetLogicType(neighbor));
        Assert.False(_logic.AddLogicRC(GT_LogicData.Center, neighbor));
    }

    [Theory]
    [InlineData(250, "<logic_data/>", 4)]
    [InlineData(150, "<logic_data/>", 0)]
    [InlineData(250, "<logic_data><door_list door_cnt='0'/></logic_data>", 4)]
    [InlineData(150, "<logic_data><door_list door_cnt='0'><DataInfo/></door_list></logic_data>", 0)]
    [InlineData(150, "<logic_data><door_list door_cnt='3'><!-- --><DataInfo/><DataInfo/></door_list></logic_data>", 3)]
    public void GateCount_DependsOnTemplateIdAndXml(int id, string xml, int gates)
    {
        var document = new XmlDocument();
        document.LoadXml(xml);
        var read = new GT_LogicData { template_id = id };
        read.readFromXML(document.DocumentElement!);
        Assert.Equal((gates, gates), (read.door_cnt, read.door_sub_list.Count));
    }
}
