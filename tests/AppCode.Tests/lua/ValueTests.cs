using LuaInterface;

namespace AppCode.Tests.lua;

/// <summary>The conversion of all types of values in both directions, and overload resolution.</summary>
public class ValueTests : ScriptTest
{
    private const string Names = "local Animal, Dog, Tone = ScriptSamples.Animal, ScriptSamples.Dog, ScriptSamples.Tone ";

    [Theory]
    [InlineData("Animal.Add(1, 2)", 3.0)]
    [InlineData("Animal.Add(1)", 11.0)]
    [InlineData("Animal.Add(1.9, -1.9)", 0.0)]
    [InlineData("Animal.Half(3)", 1.5)]
    [InlineData("Animal.Sum('ab', 1, 2, 3)", 8.0)]
    [InlineData("Animal.Legs", 4.0)]
    [InlineData("Animal.New().Id", 7.0)]
    [InlineData("Animal.New('Bo').Name", "Bo")]
    [InlineData("Animal.New().Weight", 1.5)]
    [InlineData("Animal.New('Bo')[1]", "o")]
    [InlineData("(function() local a = Animal.New('Bo') a[0] = 'J' return a.Name end)()", "Jo")]
    [InlineData("ScriptSamples.Label.New", null)]
    [InlineData("tostring(Animal.New('Bo'))", "Animal Bo")]
    [InlineData("Animal.Next(41)", 42.0)]
    [InlineData("Animal.Next('9007199254740993')", "9007199254740994")]
    [InlineData("Animal.Same(nil)", null)]
    [InlineData("Animal.Same(true)", true)]
    [InlineData("Animal.Same('äöü')", "äöü")]
    [InlineData("Animal.New(5.5).Name", "5.5")]
    [InlineData("Animal.Same(Vector3(1, 2, 3)) == Vector3(1, 2, 3)", true)]
    [InlineData("Animal.Same(Vector4(1, 2, 3, 4)) == Vector4(1, 2, 3, 4)", true)]
    [InlineData("Animal.Same(Quaternion(1, 2, 3, 4)) == Quaternion(1, 2, 3, 4)", true)]
    [InlineData("Animal.Same(Color(1, 2, 3, 4)) == Color(1, 2, 3, 4)", true)]
    [InlineData("Animal.Same(Rect(1, 2, 3, 4)) == Rect(1, 2, 3, 4)", true)]
    [InlineData("0.5 * Color(1, 2, 4) == Color(1, 2, 4) * 0.5", true)]
    [InlineData("Platform.CurveKey.New(1, 2) == Platform.CurveKey.New(1, 2)", true)]
    [InlineData("(function() local key = Platform.CurveKey.New(1, 2) key.value = 3 return key.value end)()", 3.0)]
    [InlineData("tostring((function() local a = Animal.New() a.Position = Vector3(1, 2, 3) return a.Position end)())", "(1, 2, 3)")]
    [InlineData("Animal.Reverse('a\\0b'):byte(2)", 0.0)]
    [InlineData("#Animal.Reverse('a\\0b')", 3.0)]
    [InlineData("tostring(Animal.Double({ Vector3(1, 2, 3), { x = 4, y = 5, z = 6 } })[1])", "(8, 10, 12)")]
    [InlineData("Animal.Lengths({ 'a', 'bcd' }):Get('bcd')", 3.0)]
    [InlineData("#Animal.Double({ Vector3(), Vector3() })", 2.0)]
    [InlineData("Animal.PickItems({ 'a' })", "texts")]
    [InlineData("Animal.PickItems({ Dog.New() })", "animals")]
    [InlineData("tostring(ScriptSamples.Squares.Step({ x = 3.9, y = 4 }))", "(4, 5)")]
    [InlineData("Dog.New().Voice == Tone.Loud", true)]
    [InlineData("Dog.New():Speak()", "woof")]
    [InlineData("ScriptSamples.Oak.New():Grow()", "slowly")]
    [InlineData("ScriptSamples.Oak.New().Height", 30.0)]
    [InlineData("(function() local o = ScriptSamples.Oak.New() o.Leaves = { 1, 2 } o.Leaves[1] = 5.9 return o.Leaves[1] end)()", 5.0)]
    [InlineData("Dog.New('Rex')", "invalid arguments")]
    public void ScriptExpression_ReturnsExpectedValue(string text, object? expected)
    {
        var found = Evaluate(text);
        if (expected is "invalid arguments" && found is string)
            Assert.Contains("invalid arguments to method: ScriptSamples.Dog.New", (string)found);
        else
            Assert.Equal(expected, found);
    }

    [Fact]
    public void StringTables_AreSavedAsLists() => Assert.Equal("b", Run("""
        local serializer = GameEngine.Utils.SerializerUtils
        local path = Plugins.Utils.FileUtils.root .. '/lists'
        serializer.SaveFile({ a = { 'x', 'b' } }, path)
        return serializer.LoadFile(path):Get('a')[1]
        """));

    [Fact]
    public void Scripts_Work_WithoutJitCompiler()
    {
        LuaScriptMgr.SafeDestroy();
        LuaScriptMgr.UseJit = false;
        try
        {
            LuaScriptMgr.Instance.Start(null);

            Assert.Equal([false, 1.5, "(1, 2, 3)"], RunAll(Names + """
                local animal = Animal.New()
                animal.Position = Vector3(1, 2, 3)
                return jit.status(), animal.Weight, tostring(animal.Position)
                """));
        }
        finally
        {
            LuaScriptMgr.UseJit = true;
        }
    }

    private static object? Evaluate(string text)
    {
        try
        {
            return Run($"{Names} return {text}");
        }
        catch (LuaException exception)
        {
            return exception.Message;
        }
    }

    [Theory]
    [InlineData("1", "one number")]
    [InlineData("'1'", "text")]
    [InlineData("1, 2", "two numbers")]
    [InlineData("1, 2, nil", "two numbers")]
    [InlineData("Dog.New()", "animal")]
    [InlineData("Vector3()", "vector")]
    public void Overload_IsSelectedByArgumentCountAndType(string values, string expected) =>
        Assert.Equal(expected, Run($"{Names} return Animal.Pick({values})"));

    [Theory]
    [InlineData("{ 3, 4 }")]
    [InlineData("{ [3] = true, [4] = true, [5] = false }")]
    public void CollectionProperties_AcceptTables(string rings) => Assert.Equal(["7 Square { x = 1, y = 2 } 3 owl 9", 2.0], RunAll($$"""
        local oak = ScriptSamples.Oak.New()
        oak.Rings = {{rings}}
        oak.Roots = { Vector2(1, 2) }
        oak.Leaves = { 1, 2, 3 }
        oak.Birds = { 'jay', 'owl' }
        oak.Nuts = { [7.5] = { 9 } }
        return oak:Describe(), #oak.Rings
        """));

    [Fact]
    public void Integers_CanBeStoredInCollections() => Assert.Equal([4.0, 5.0, 6.0], RunAll("""
        local oak = ScriptSamples.Oak.New()
        oak.Leaves, oak.Nuts = { 1, 2 }, { [7.5] = { 9 } }
        oak.Leaves[1] = 4
        local nuts = oak.Nuts:Get(7.5)
        nuts:Add(5)
        local guide = GameEngine.GuideNS.GuideData.New()
        guide.stepDic:Set(6, GameEngine.GuideNS.GuideStepData.New())
        return oak.Leaves[1], nuts[1], guide.stepDic:Keys()[1]
        """));

    [Fact]
    public void OutParameters_AreReturnedAfterResult()
    {
        Assert.Equal([true, 2.0, 0.5], RunAll(Names + "return Animal.Split(2.5)"));
        Assert.Equal(6.0, Run(Names + "return Animal.Twice(3)"));
    }
}
