namespace AppCode.Tests.lua;

public class LuaBinderTests : ScriptTest
{
    [Theory]
    [InlineData("type(GameEngine.Utils.GameLogger.Info)", "function")]
    [InlineData("type(LuaScriptMgr.IsValue)", "function")]
    [InlineData("type(GameEngine.Utils.TransformUtils.EndLuaFunction)", "function")]
    [InlineData("LuaFramework.LuaArgType.String", 2.0)]
    [InlineData("type(System.Action)", "function")]
    [InlineData("Platform.Transform.NoSuchThing", null)]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Follow).Name", "a")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Platform.Camera):GetComponent(Platform.Transform).Name", "a")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Platform.CanvasRaycaster).Name", "a")]
    [InlineData("Platform.Engine.Current.UI.Events.DragThreshold", 10.0)]
    [InlineData("#Platform.Engine.Current.UI.Canvases", 0.0)]
    [InlineData("Platform.Engine.Current.World:FindScene('none')", null)]
    [InlineData("(Quaternion.Euler(0, 90, 0) * Vector3.UnitZ).x > 0.999", true)]
    public void Types_AreRegisteredUnderTheirNames(string text, object? expected) => Assert.Equal(expected, Run("return " + text));

    [Fact]
    public void RarelyUsedType_IsAvailable_AfterRequire() => Assert.Equal([true, true, "Platform.BoxCollider"], RunAll("""
        local before = rawget(Platform, 'BoxCollider') == nil
        local box = Platform.SceneObject.New('box'):AddComponent(require 'Platform.BoxCollider')
        return before, Platform.BoxCollider ~= nil, tostring(ScriptSamples.Animal.TypeOf(Platform.BoxCollider))
        """));

    [Fact]
    public void TypeRegistration_IsSame_WithAndWithoutCallback()
    {
        const string list = """
            local names, seen = {}, {}
            local function walk(path, value)
              if type(value) ~= 'table' or seen[value] then return end
              seen[value] = true
              for key, item in pairs(value) do
                names[#names + 1] = path .. tostring(key)
                if type(key) == 'string' then walk(path .. key .. '.', item) end
              end
            end
            walk('', { Platform = Platform, GameEngine = GameEngine, Plugins = Plugins, LuaFramework = LuaFramework })
            table.sort(names)
            return table.concat(names, ' ')
            """;
        var direct = Run(list);
        LuaScriptMgr.SafeDestroy();
        LuaScriptMgr.Instance.Start(() => { });

        Assert.Equal(direct, Run(list));
    }

    [Fact]
    public void ScriptFunctions_CanListenToUIEvents() => Assert.Equal([1.0, true], RunAll("""
        local clicks, isOn = 0
        local button = Platform.SceneObject.New('button'):AddComponent(Platform.Button)
        button.OnClick:AddListener(function() clicks = clicks + 1 end)
        button.OnClick:Invoke()
        local toggle = Platform.SceneObject.New('toggle'):AddComponent(Platform.Toggle)
        toggle.OnValueChanged:AddListener(function(value) isOn = value end)
        toggle.OnValueChanged:Invoke(true)
        return clicks, isOn
        """));

    [Fact]
    public void Scripts_CanAddMethodsToTypes() => Assert.Equal("a!", Run("""
        function Platform.EngineObject.Shout(object) return object.Name .. '!' end
        return Platform.SceneObject.New('a'):Shout()
        """));
}
