using AppCode.Tests.lua;

namespace AppCode.Tests.hexgrid;

/// <summary>The script interface of the hex grid.</summary>
public class HexScriptTests : ScriptTest
{
    private const string Names = """
        local hex, around = GameEngine.SceneNS.HexCoordinates, GameEngine.SceneNS.HexNeighbors
        local finder, weights = GameEngine.SceneNS.HexPathFinder.instance, GameEngine.SceneNS.HexGridWeightMgr.instance
        local Item, Army = GameEngine.SceneNS.HexGridStaticWeightInfo, GameEngine.SceneNS.HexGridDynamicWeightInfo
        local Path = GameEngine.SceneNS.PathType
        finder:PushArrayHexInfo({}, {})

        """;

    [Theory]
    [InlineData("hex.HexDistance(0, 0, 5.9, 7)", 8.0)]
    [InlineData("hex.HexDistance(hex.RCToHex(0, 0), Vector3(7, -8, 1))", 8.0)]
    [InlineData("tostring(hex.HexAdd(Vector2(5, 7), Vector2(0, 1)))", "(4, 8)")]
    [InlineData("tostring(hex.RCToWorld(5, 8))", "(34.625, 0, 24)")]
    [InlineData("tostring(around.neighbours[1])", "(0, -1, 1)")]
    [InlineData("around.neighbours[1].y", -1.0)]
    [InlineData("around.neighbours:ToTable()[2] == around.neighbours[1]", true)]
    [InlineData("around.neighbours:Contains(Vector3(0, -1, 1))", true)]
    [InlineData("around.neighbours:IndexOf({ x = 0, y = -1, z = 1 })", 1.0)]
    [InlineData("(function() local cells = around.GetRangeRC(5, 7, 1, 1) cells[0] = Vector2(3, 4) return cells[0].y end)()", 4.0)]
    [InlineData("select(2, around.GetViewableCamera(10, 10, 2, 2))", 6.0)]
    [InlineData("pcall(around.GetNeighbourRC, Vector2(5, 7), 6)", false)]
    [InlineData("finder:SearchPath(Path.March, 5, 7, 5, 7)", null)]
    [InlineData("finder:SearchPath(Path.March, 5, 7, 5, 8)[1]", 15008.0)]
    [InlineData("finder:SearchPath(Path.March, Vector3(7, -8, 1), Vector3(8, -9, 1))[1]", 15008.0)]
    [InlineData("finder:SearchPath_ACO(Path.Attack, 1, 5, 7, 5, 9).Length", 3.0)]
    public void ScriptCall_ReturnsExpectedResult(string text, object? expected) =>
        Assert.Equal(expected, Run($"{Names} local result = {text} finder:SetSceneDataType() return result"));

    [Fact]
    public void Scripts_CanSetWeightsFromTables()
    {
        var results = RunAll(Names + """
            local city, tower = Item.New(15007, { 15007, 15008 }, { [1] = 700 }), Item.New(15010, nil, { [2] = 1000 })
            weights:InitHexGridStaticWeight({ city, tower })
            weights:InitHexGridDynamicWeight({ Army.New(4, 3001, nil, { [1] = 1000 }) })
            weights:SetHexGridDynamicWeight(Army.New(5, 3003, 3002, 2, { 3003, 3004 }, { [1] = 1000 }))
            weights:SetHexGridDynamicWeight(4, 3001, 3002, 1)
            finder:HandleStaticWeightChange({ 1, 2 })
            local kind = GameEngine.SceneNS.HexGridWeightMgr
            local answers = { kind.GetHexGridWeight(15008, 1), kind.GetCanWalk(15010, 2), weights:CheckWillCollide(4, 1) }
            answers[4] = kind.GetCanWalk(3002, 1)
            weights:SetHexGridDynamicWeight(4, 3005, -1, 0, { 3005 })
            weights:DelHexGridDynamicWeight(5)
            answers[5] = kind.GetCanWalk(3001, 1)
            weights:ClearAllHexGridWeight()
            finder:SetSceneDataType()
            return unpack(answers)
            """);

        Assert.Equal([700.0, false, 1.0, false, true], results);
    }
}
