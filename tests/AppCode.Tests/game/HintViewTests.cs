namespace AppCode.Tests.game;

public sealed class HintViewTests : GameScriptTest
{
    /// <summary>The UI elements are stubs.</summary>
    public HintViewTests() => Run("""
        package.loaded['UI/Screens'] = {}
        HintView, Tween, Groups = require 'UI/HintView', require 'UI/Tween', {}
        HintView.rect = {}
        HintView:Layout(1280, 720)

        function HintView:Copy()
          local rect, group = { InstanceId = {} }, { InstanceId = {}, Alpha = 0 }
          rect.SceneObject = { SetActive = function(_, isShown) group.isShown = isShown end }
          table.insert(Groups, group)
          return { rect = rect, Get = function() return group end, Find = function() return rect end, SetText = function() end }
        end

        function Wait(seconds)
          for _ = 1, seconds * 30 do
            HintView:Step(1 / 30)
            Tween.Step(1 / 30)
          end
        end
        """);

    [Fact]
    public void Hint_IsShownAgain_WhenRepeatedWhileFading()
    {
        Run("HintView:Add 'full' Wait(2.7) Alpha = Groups[1].Alpha HintView:Add 'full' Wait(1)");

        Assert.InRange((double)Run("return Alpha")!, 0.01, 0.99);
        Assert.Equal(true, Run("for _, group in ipairs(Groups) do if group.isShown and group.Alpha == 1 then return true end end"));
    }

    /// <summary>The first frame after standby is very long, and reports what was finished meanwhile.</summary>
    [Fact]
    public void Hint_StaysReadable_AfterLongFirstFrame()
    {
        Run("HintView:Add 'built' HintView:Step(3600) Wait(2)");

        Assert.Equal(1d, Run("return Groups[1].Alpha"));
    }
}
