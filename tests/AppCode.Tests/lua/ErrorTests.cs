using LuaInterface;
using Plugins.Utils;
using ScriptSamples;

namespace AppCode.Tests.lua;

/// <summary>Errors are passed on between scripts and the game, and both continue to work.</summary>
public class ErrorTests : ScriptTest
{
    [Fact]
    public void HostException_CanBeCaughtByScript() => Assert.Equal([false, true], RunAll("""
        local isOk, message = pcall(ScriptSamples.Animal.Fail, 'too hot')
        return isOk, message:find('too hot', 1, true) ~= nil
        """));

    [Fact]
    public void HostException_KeepsInnerExceptionAndTraceback()
    {
        var exception = Assert.Throws<LuaException>(() => Run("local function inner() ScriptSamples.Animal.Fail('too hot') end inner()"));

        Assert.Contains("too hot", exception.Message);
        Assert.Contains("in function 'inner'", exception.Message);
        Assert.IsType<InvalidOperationException>(exception.InnerException);
    }

    [Fact]
    public void RuntimeError_NamesFailingFunction() => Assert.Contains("in function 'inner'",
        Assert.Throws<LuaException>(() => Run("local function inner() Missing.Count = 1 end inner()")).Message);

    [Theory]
    [InlineData("Missing.Count = 1", "text:1: attempt to index global 'Missing'")]
    [InlineData("ScriptSamples.Animal.Add('x')", "text:1: invalid arguments to method")]
    [InlineData("return Vector3() * Missing", "text:1: attempt to combine a vector, rotation or color with a nil value")]
    public void OverwrittenGlobals_DontHideErrors(string text, string expected)
    {
        Run("debug, error, table, type = true, 'no gold', {}, 'knight'");

        Assert.StartsWith(expected, Assert.Throws<LuaException>(() => Run(text)).Message);
    }

    [Fact]
    public void ScriptErrorInCallback_ReachesCaller() => Assert.Equal([false, true], RunAll("""
        local isOk, message = pcall(ScriptSamples.Animal.Ask, function() error('no answer') end)
        return isOk, message:find('no answer', 1, true) ~= nil
        """));

    [Fact]
    public void ScriptErrorInVoidCallback_IsLogged_AndOthersContinue()
    {
        Run("""
            Plugins.Utils.ScreenResizeHelper.Init()
            Plugins.Utils.ScreenResizeHelper.AddCallback(function() error('too wide') end)
            Plugins.Utils.ScreenResizeHelper.AddCallback(function() isCalled = true end)
            """);
        Game.Window.Resize(900, 400, false);
        Game.RunFrames();
        ScreenResizeHelper.Update();

        Assert.Equal(true, Run("return isCalled"));
        Assert.Contains(Game.Messages, static message => message.Kind == MessageKind.Exception && message.Text.Contains("too wide"));

        ((Animal)Run("local animal = ScriptSamples.Animal.New() animal.Done = function() error('done for') end return animal")!).Done!();
        Assert.Contains("done for", Game.Messages[^1].Text);
    }

    [Theory]
    [InlineData("Platform.SceneObject.New('a').Nmae", "text:1: Platform.SceneObject has no member 'Nmae' to read (similar: Name)")]
    [InlineData("Platform.SceneObject.New('a')[nil]", "text:1: Platform.SceneObject has no member 'nil' to read")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Platform.Buton)", "There is no such type of component: ")]
    [InlineData("Platform.SceneObject.New('a'):GetComponent(Platform.Buton)", "There is no such type of component: ")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent('Camera')", "there is no type 'Camera' (similar: Platform.Camera, ")]
    [InlineData("Platform.SceneObject.New('a'):GetComponent('Text')", "there is no type 'Text' (similar: Platform.Text, ")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Platform.Graphic)", "Graphic can't be added: it is abstract or not a component.")]
    [InlineData("Platform.SceneObject.New('a').Transform.Up", null)]
    [InlineData("ScriptSamples.Animal.New().Hidden", "no member 'Hidden'")]
    [InlineData("(function() ScriptSamples.Animal.Legs = 5 end)()", "ScriptSamples.Animal has no member 'Legs' to write")]
    [InlineData("ScriptSamples.Animal.Add('x')", "invalid arguments to method: ScriptSamples.Animal.Add (value 1: number expected, got text)")]
    [InlineData("ScriptSamples.Animal.Add(1, 2, 3)", "invalid arguments to method: ScriptSamples.Animal.Add")]
    [InlineData("ScriptSamples.Animal:Add(1, 2)", "(too many values; functions of types are called with '.')")]
    [InlineData("ScriptSamples.Animal.Lengths({ 'a', {} })", "item 2 of value 1: text expected, got table")]
    [InlineData("ScriptSamples.Animal.Pick(true)", "no overload accepts (boolean)")]
    [InlineData("ScriptSamples.Animal.New():add_Called('x')", "System.Action_int expected, got text")]
    [InlineData("ScriptSamples.Animal.New().Speak({})", "Animal expected, got table")]
    [InlineData("ScriptSamples.Animal:Speak()", "Animal expected, got the type Animal; methods are called on an object, with ':'")]
    [InlineData("ScriptSamples.Animal:Add(1)", "value 1: number expected, got the type Animal")]
    [InlineData("ScriptSamples.Animal.New().Speak(io.stdout)", "Animal expected, got userdata; methods are called on an object, with ':'")]
    [InlineData("(function() ScriptSamples.Dog.New().Voice = ScriptSamples.Tone.Lout end)()", "member of Tone expected, got nil")]
    [InlineData("(function() ScriptSamples.Animal.New().Position = { 1, 2, 3 } end)()", "Vector3 expected, got table without the field x")]
    [InlineData("(function() ScriptSamples.Animal.New().Position = Vector2(1, 2) end)()", "Vector3 expected, got Vector2")]
    [InlineData("(function() ScriptSamples.Animal.Name = 'x' end)()", "text:1: ScriptSamples.Animal.Name can only be set on an object")]
    [InlineData("Platform.Engine.Current.Settings.Set('best', 12)", "SettingsStore expected, got text; methods are called on an object, with ':'")]
    [InlineData("ScriptSamples.Animal.Add(1e12)", "value 1: 1000000000000 is not a 32-bit integer")]
    [InlineData("ScriptSamples.Animal.Add(0/0)", "value 1: NaN is not a 32-bit integer")]
    [InlineData("ScriptSamples.Animal.Add(-2147483648.5, 0)", null)]
    [InlineData("Vector3(1, 2, 3).X", "text:1: 'struct Vector3' has no member named 'X'")]
    [InlineData("(Vector3(1, 2, 3) + 1)", "text:1: attempt to combine a vector, rotation or color with a number value")]
    [InlineData("Platform.SceneObject.New('a'):AddComponent(Platform.Button).OnClick:AddListener(nil)", "(Parameter 'listener')")]
    [InlineData("Thread.Start(nil)", "a thread needs a function, not nil")]
    public void ErrorMessage_NamesCause(string text, string? expected)
    {
        var message = Record.Exception(() => Run("return " + text))?.Message;
        if (expected == null)
            Assert.Null(message);
        else
            Assert.Contains(expected, message);
    }

    [Fact]
    public void VectorErrorInThread_NamesLineOfScript()
    {
        Run("Thread.Start(function()\n  local sum = Vector3() + nil\nend)");

        Assert.StartsWith("LuaException: text:2: attempt to combine", Game.Messages[^1].Text);
    }

    [Fact]
    public void EndlessRecursion_IsAnError_NotACrash()
    {
        var exception = Assert.Throws<LuaException>(() => Run("""
            local function again() return ScriptSamples.Animal.Ask(again) end
            again()
            """));

        Assert.Contains("too deeply", exception.Message);
        Assert.Equal(3.0, Run("return ScriptSamples.Animal.Add(1, 2)"));
    }

    [Theory]
    [InlineData("scripts and the game call each other too deeply", """
        local sliders = {}
        for i = 1, 3 do
          sliders[i] = Platform.SceneObject.New('slider'):AddComponent(Platform.Slider)
          sliders[i].MaxValue = 100
        end
        for _, slider in ipairs(sliders) do
          slider.OnValueChanged:AddListener(function(value)
            for _, other in ipairs(sliders) do
              if other ~= slider then other.Value = (100 - value) / 2 end
            end
          end)
        end
        sliders[1].Value = 60
        """)]
    [InlineData("text:2: threads start each other without a wait", """
        function Again()
          Thread.Start(Again)
          Thread.Start(Again)
        end
        Again()
        """)]
    public void RunawayRecursion_StopsEarly_AndNamesItsCause(string expected, string text)
    {
        Run(text);
        Assert.Contains(Game.Messages, message => message.Kind == MessageKind.Exception && message.Text.Contains(expected));

        // Later callbacks run as usual.
        Run("Thread.Start(function() ScriptSamples.Animal.Ask(function() IsCalled = true return 1 end) end)");
        Assert.Equal(true, Run("return IsCalled"));
    }

    /// <summary>The stack can overflow after a thread has ended, but before the nesting depth is decreased.</summary>
    [Fact]
    public void StackOverflowWhileStartingThreads_LeavesStateUsable()
    {
        Run("""
            local function nothing() end
            local function again() Thread.Start(nothing) return 1 + again() end
            for _ = 1, 5 do pcall(again) end
            """);

        LuaScriptMgr.SafeDestroy();
        LuaScriptMgr.Instance.Start(null);
    }

    [Fact]
    public void Thread_CanCallHost_AfterCatchingEndlessRecursion()
    {
        Run("""
            local function again() return ScriptSamples.Animal.Ask(again) end
            Thread.Start(function()
              pcall(again)
              Answer = ScriptSamples.Animal.Ask(function() return 5 end)
            end)
            """);

        Assert.Equal(5d, Run("return Answer"));
    }

    [Fact]
    public void CallFromOtherThread_Throws()
    {
        var function = (ILuaFunction)Run("return function() end")!;
        Exception? exception = null;
        var thread = new Thread(() => exception = Record.Exception(() => function.Call()));
        thread.Start();
        thread.Join();

        Assert.IsType<InvalidOperationException>(exception);
    }
}
