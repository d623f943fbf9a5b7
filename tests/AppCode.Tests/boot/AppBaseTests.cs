using Plugins.Base;

namespace AppCode.Tests.boot;

public sealed class AppBaseTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _calls = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Modules_UpdateInOrder_AndShutDownInReverse()
    {
        var app = new SceneObject().AddComponent<App>();
        var late = new Module("late", _calls);
        app.AddModule(new Module("a", _calls, () => app.SetModuleNeedUpdate(late)), true, true, false);
        app.AddModule(late, false, false, false);
        app.AddModule(new Module("b", _calls), true, false, false);

        _game.RunFrames();
        Assert.Equal(["a", "b", "a late"], _calls);
        _calls.Clear();
        _game.RunFrames();
        Assert.Equal(["a", "b", "late", "a late"], _calls);

        _calls.Clear();
        _game.Engine.Dispose();
        Assert.Equal(["b ends", "late ends", "a ends"], _calls);
    }

    private sealed class App : AppBase;

    private sealed class Module(string name, List<string> calls, Action? onUpdate = null) : CAppModule
    {
        public override void Update()
        {
            calls.Add(name);
            onUpdate?.Invoke();
        }

        public override void LateUpdate() => calls.Add(name + " late");

        public override void Destroy() => calls.Add(name + " ends");
    }
}
