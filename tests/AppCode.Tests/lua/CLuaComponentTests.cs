using LuaFramework;

namespace AppCode.Tests.lua;

public class CLuaComponentTests : ScriptTest
{
    private const string RecordEvents = """
        Events = {}
        function AddLuaComponent(name, object, args)
          Events[#Events + 1] = name .. ' on ' .. object.Name .. ' with ' .. #args .. ' ' .. (#args > 0 and args[0].sValue or '')
        end
        function CallLuaCompFunc(name, id, event) Events[#Events + 1] = event end
        """;

    [Fact]
    public void ComponentEvents_ReachScriptsInOrder()
    {
        Run(RecordEvents);
        var template = new SceneObject("door");
        template.SetActive(false);
        var component = template.AddComponent<CLuaComponent>();
        component.componentName = "Door";
        component.args.Add(new LuaArgData { type = LuaArgType.String, sValue = "oak" });

        template.SetActive(true);
        Game.RunFrames();
        component.Enabled = false;
        template.DestroyNow();

        Assert.Equal("Door on door with 1 oak,Awake,OnEnable,Start,OnDisable,OnDestroy", Run("return table.concat(Events, ',')"));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("Door", false)]
    public void Events_AreNotForwarded_WithoutNameOrWhenDisabled(string name, bool isOn)
    {
        Run(RecordEvents);
        var template = new SceneObject("door");
        template.SetActive(false);
        var component = template.AddComponent<CLuaComponent>();
        (component.componentName, component.autoCallLuaEvent) = (name, isOn);

        template.SetActive(true);
        Game.RunFrames();

        Assert.Equal(0.0, Run("return #Events"));
    }

    [Fact]
    public void Component_IgnoresMissingLuaState_AndForwardsLaterEvents()
    {
        LuaScriptMgr.SafeDestroy();
        var component = new SceneObject("door").AddComponent<CLuaComponent>();
        LuaScriptMgr.Instance.Start(null);
        Run(RecordEvents);

        component.Enabled = false;

        Assert.Equal("OnDisable", Run("return table.concat(Events, ',')"));
    }
}
