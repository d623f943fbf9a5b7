namespace Platform.Tests.Scene;

public sealed class ComponentLifeTests : IDisposable
{
    private readonly TestGame _game = new();

    public ComponentLifeTests() => Recorder.Calls.Clear();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ComponentCallbacks_RunInOrder()
    {
        var sceneObject = new SceneObject("a");
        sceneObject.AddComponent<Recorder>();
        Assert.Equal("a.created a.enabled", Recorder.TakeCalls());

        _game.RunFrames(2);
        Assert.Equal("a.start a.step a.late a.step a.late", Recorder.TakeCalls());

        sceneObject.Destroy();
        Assert.True(sceneObject != null);
        _game.RunFrames();
        Assert.Equal("a.step a.late a.disabled a.destroyed", Recorder.TakeCalls());
        Assert.True(sceneObject == null);
    }

    [Fact]
    public void AllSteps_RunBeforeLateSteps()
    {
        new SceneObject("a").AddComponent<Recorder>();
        new SceneObject("b").AddComponent<Recorder>();
        _game.RunFrames();
        Recorder.TakeCalls();

        _game.RunFrames();

        Assert.Equal("a.step b.step a.late b.late", Recorder.TakeCalls());
    }

    [Fact]
    public void AddComponent_OnInactiveObject_RunsCreatedOnActivation()
    {
        var parent = new SceneObject("p");
        var child = new SceneObject("c");
        child.Transform.SetParent(parent.Transform);
        parent.SetActive(false);
        child.AddComponent<Recorder>();
        _game.RunFrames();
        Assert.Equal("", Recorder.TakeCalls());

        parent.SetActive(true);
        Assert.Equal("c.created c.enabled", Recorder.TakeCalls());
        _game.RunFrames();
        parent.SetActive(false);
        Assert.Equal("c.start c.step c.late c.disabled", Recorder.TakeCalls());
        Assert.True(child.ActiveSelf);
        Assert.False(child.ActiveInHierarchy);
    }

    [Fact]
    public void Reenabling_ResumesSteps_WithoutSecondStart()
    {
        var component = new SceneObject("a").AddComponent<Recorder>();
        _game.RunFrames();
        component.Enabled = false;
        _game.RunFrames();
        component.Enabled = true;
        Recorder.TakeCalls();

        _game.RunFrames();

        Assert.Equal("a.step a.late", Recorder.TakeCalls());
    }

    [Fact]
    public void ThrowingCallback_DoesNotStopOthers()
    {
        new SceneObject("a").AddComponent<Recorder>().failIn = "step";
        new SceneObject("b").AddComponent<Recorder>();
        _game.RunFrames();
        Recorder.TakeCalls();

        _game.RunFrames();

        Assert.Equal("a.step b.step a.late b.late", Recorder.TakeCalls());
        Assert.Contains(_game.Messages, message => message == (MessageKind.Exception, "InvalidOperationException: a fails"));
    }

    [Fact]
    public void DestroyNow_RunsCallbacksOfChildrenImmediately()
    {
        var parent = new SceneObject("p");
        var child = new SceneObject("c");
        child.Transform.SetParent(parent.Transform);
        var component = child.AddComponent<Recorder>();
        Recorder.TakeCalls();

        parent.DestroyNow();

        Assert.Equal("c.disabled c.destroyed", Recorder.TakeCalls());
        Assert.True(child == null && component == null);
        Assert.Null(SceneObject.Find("c"));
    }

    [Fact]
    public void Destroy_IncludesChildrenThatWereNeverActive()
    {
        var parent = new SceneObject("p");
        parent.SetActive(false);
        var child = new SceneObject("c");
        child.SetActive(false);
        child.Transform.SetParent(parent.Transform);
        child.AddComponent<Recorder>();

        parent.DestroyNow();

        Assert.True(child == null);
        Assert.Equal("", Recorder.TakeCalls());
    }

    [Theory]
    [InlineData("disabled", false)]
    [InlineData("disabled", true)]
    [InlineData("destroyed", false)]
    [InlineData("destroyed", true)]
    public void DestroyNow_FromOwnCallback_DestroysOnce(string callback, bool wholeObject)
    {
        var parent = new SceneObject("p");
        var child = new SceneObject("c");
        child.Transform.SetParent(parent.Transform);
        var component = child.AddComponent<Recorder>();
        Recorder.TakeCalls();
        component.react = during =>
        {
            if (during != callback)
                return;
            child.SetActive(true);
            if (wholeObject)
                parent.DestroyNow();
            else
                component.DestroyNow();
        };

        child.DestroyNow();

        Assert.Equal("c.disabled c.destroyed", Recorder.TakeCalls());
        Assert.True(child == null && component == null);
        Assert.Equal(wholeObject, parent == null);
    }

    [Fact]
    public void Activation_ReachesOthers_WhenObjectIsDestroyedDuringIt()
    {
        var parent = new SceneObject("p");
        parent.SetActive(false);
        foreach (var name in new[] { "a", "b", "c" })
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(parent.Transform);
            var component = child.AddComponent<Recorder>();
            child.AddComponent<Recorder>();
            component.react = during =>
            {
                if (during == "created" && name == "a")
                    child.DestroyNow();
                else if (during == "created")
                    component.DestroyNow();
            };
        }

        parent.SetActive(true);

        Assert.Equal("a.created a.destroyed b.created b.destroyed b.created b.enabled c.created c.destroyed c.created c.enabled", Recorder.TakeCalls());
    }

    [Theory]
    [InlineData(false, "p.created c.created c.enabled p.enabled p.disabled c.disabled")]
    [InlineData(true, "p.created p.enabled late.created late.enabled c.created c.enabled p.disabled late.disabled c.disabled")]
    public void Activation_ReachesMovedObjectOnce(bool staysInTheTree, string expected)
    {
        var (parent, late, shown, hidden, child) = (new SceneObject("p"), new SceneObject("late"), new SceneObject(), new SceneObject(), new SceneObject("c"));
        hidden.SetActive(false);
        parent.SetActive(false);
        late.Transform.SetParent(parent.Transform);
        child.Transform.SetParent(parent.Transform);
        if (staysInTheTree)
            late.AddComponent<Recorder>();
        child.AddComponent<Recorder>();
        parent.AddComponent<Recorder>().react = during =>
            child.Transform.SetParent((staysInTheTree ? late : during == "disabled" ? hidden : shown).Transform);

        parent.SetActive(true);
        child.Transform.SetParent(parent.Transform);
        parent.SetActive(false);
        Assert.Equal(expected, Recorder.TakeCalls());
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Deactivation_EndsComponents_ThatAreDisabledAndMovedDuringIt(bool wholeObject, bool intoAPool)
    {
        var (parent, group, child, pool) = (new SceneObject("p"), new SceneObject("g"), new SceneObject("c"), new SceneObject());
        group.Transform.SetParent(parent.Transform);
        child.Transform.SetParent(group.Transform);
        var component = child.AddComponent<Recorder>();
        parent.AddComponent<Recorder>().react = _ =>
        {
            if (wholeObject)
                child.SetActive(false);
            else
                component.Enabled = false;
            if (intoAPool)
                child.Transform.SetParent(pool.Transform);
            else
                group.Transform.SetParent(null);
        };
        Recorder.TakeCalls();

        parent.SetActive(false);

        Assert.Equal("p.disabled c.disabled", Recorder.TakeCalls());
    }

    [Fact]
    public void FinalCallbacks_CannotKeepObjectAlive()
    {
        var (parent, child) = (new SceneObject("p"), new SceneObject("c"));
        var component = parent.AddComponent<Recorder>();
        component.react = during =>
        {
            if (during == "disabled")
                (component.Enabled, component.Enabled) = (false, true);
            else
                child.Transform.SetParent(parent.Transform);
        };
        Recorder.TakeCalls();

        component.DestroyNow();
        Assert.Equal("p.disabled p.destroyed", Recorder.TakeCalls());

        child.Transform.SetParent(null);
        parent.AddComponent<Recorder>().react = component.react;
        parent.DestroyNow();
        Assert.True(child == null);
    }

    [Fact]
    public void ThrowingConsoleListener_DoesNotStopGame()
    {
        new SceneObject("a").AddComponent<Recorder>().failIn = "step";
        GameConsole.MessageWritten += Fail;
        _game.RunFrames(2);
        GameConsole.MessageWritten -= Fail;
        Recorder.TakeCalls();

        _game.RunFrames();

        Assert.Equal("a.step a.late", Recorder.TakeCalls());

        static void Fail(string text, string stack, MessageKind kind) => throw new InvalidOperationException("no");
    }

    [Fact]
    public void FixedSteps_RunAtConstantRate()
    {
        var counter = new SceneObject("a").AddComponent<FixedCounter>();
        _game.RunFrames();
        counter.count = 0;

        _game.RunFrames(64);

        Assert.InRange(counter.count, 49, 51);
        Assert.Equal(0.02f, counter.delta);
    }

    [Fact]
    public void SendMessage_ReachesPrivateInheritedMethod()
    {
        var component = new SceneObject("a").AddComponent<Listener>();

        Assert.True(component.SceneObject.SendMessage("Receive", "hello"));
        Assert.False(component.SceneObject.SendMessage("Nothing", ""));
        Assert.Equal("hello", component.received);
    }

    private sealed class FixedCounter : Component, IFixedStep
    {
        public int count;
        public float delta;

        void IFixedStep.FixedStep(in FrameTime time) => (count, delta) = (count + 1, time.DeltaTime);
    }

    private class ListenerBase : Component
    {
        public string? received;

        private void Receive(string text) => received = text;
    }

    private sealed class Listener : ListenerBase;
}
