using AppCode.Tests.lua;

namespace AppCode.Tests.ui.Timelines;

public sealed class TimelineCallTests : ScriptTest
{
    [Fact]
    public void TimelineActions_CallScripts_AtTheirStartTime()
    {
        Run("""
            UIManager, Calls = {}, {}
            function UIManager.PlayUIEffectOnce(object, ...) table.insert(Calls, table.concat({ object.Name, ... }, ' ')) end
            UIManager.UICallFunc = UIManager.PlayUIEffectOnce
            """);
        var panel = new SceneObject("thing");
        var player = panel.AddComponent<UIAnimationHelper>();
        player.scriptMgr = LuaScriptMgr.Instance;
        player.playable_list = [new() { last_time = 2, action_list = [
            new() { bind_obj = panel, start_time = 0.5f, last_time = 1, action_type = UIAnimationType.UIEffect, s_arg11 = "shine", f_arg1 = 3 },
            new() { bind_obj = panel, start_time = 1, last_time = 1, action_type = UIAnimationType.CustomFunction, s_arg11 = "open", s_arg14 = "d" }] }];
        player.StartPlay(null);
        Game.RunFrames(31);
        Assert.Equal("", RecordedCalls());
        Game.RunFrames(60);
        Assert.Equal("thing shine 3 1, thing open   d 1", RecordedCalls());

        static object? RecordedCalls() => Run("return table.concat(Calls, ', ')");
    }
}
