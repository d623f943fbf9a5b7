using GameEngine.Utils;

namespace AppCode.Tests.core.Events;

public sealed class EventControllerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly EventController _bus = new();
    private readonly List<string> _calls = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TriggerEvent_CallsListenersInOrder_AndContinuesAfterException()
    {
        _bus.AddEventListener("e", A);
        _bus.AddEventListener("e", (Action)(() => throw new InvalidOperationException("listener broke")));
        _bus.AddEventListener("e", A);

        _bus.TriggerEvent("e");

        Assert.Equal(["a", "a"], _calls);
        Assert.Contains(" [EXCEPT]: System.InvalidOperationException: listener broke", _game.Messages.Single().Text);
    }

    [Fact]
    public void TriggerEvent_PassesArgumentsOfEachType()
    {
        _bus.AddEventListener("float", (float value) => _calls.Add($"{value}"));
        _bus.AddEventListener("task", (GameLoadingTaskType task, float progress) => _calls.Add($"{task} {progress}"));
        _bus.AddEventListener("any", (object? a, object? b) => _calls.Add($"{a} {b}"));

        _bus.TriggerEvent("float", 1.5f);
        _bus.TriggerEvent("task", GameLoadingTaskType.Login, 0.5f);
        _bus.TriggerEvent("task", 6.0, 1.0);
        _bus.TriggerEvent("any", 1, null);
        _bus.TriggerEvent("unknown");

        Assert.Equal(["1.5", "Login 0.5", "Login 1", "1 "], _calls);
        Assert.Throws<EventException>(() => _bus.TriggerEvent("task", "6", null));
    }

    [Fact]
    public void MismatchedListenerTypes_Throw()
    {
        _bus.AddEventListener("e", A);

        var adding = Assert.Throws<EventException>(() => _bus.AddEventListener("e", (float _) => { }));
        Assert.Equal("Try to add not correct event e. Current type is Action, adding type is Action`1.", adding.Message);
        var removing = Assert.Throws<EventException>(() => _bus.RemoveEventListener("e", (float _) => { }));
        Assert.StartsWith("Remove listener e\" failed, Current type is System.Action, adding type is System.Action`1", removing.Message);
        var calling = Assert.Throws<EventException>(() => _bus.TriggerEvent("e", 1f));
        Assert.Equal("TriggerEvent e error: types of parameters are not match.", calling.Message);

        _bus.TriggerEvent("e");
        Assert.Equal(["a"], _calls);
    }

    [Fact]
    public void RemovingListenerDuringTrigger_TakesEffectOnNextTrigger()
    {
        _bus.AddEventListener("e", RemoveA);
        _bus.AddEventListener("e", A);

        _bus.TriggerEvent("e");
        _bus.TriggerEvent("e");
        Assert.Equal(["a"], _calls);

        _bus.RemoveEventListener("e", RemoveA);
        Assert.False(_bus.ContainsEvent("e"));
        _bus.RemoveEventListener("never used", A);

        void RemoveA() => _bus.RemoveEventListener("e", A);
    }

    [Fact]
    public void TriggerEvent_AllocatesNothing()
    {
        var sum = 0f;
        _bus.AddEventListener("e", (float value) => { sum += value; });
        _bus.AddEventListener("e", (float value) => { sum -= value; });
        _bus.TriggerEvent("e", 1);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            _bus.TriggerEvent("e", i);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void LuaListener_IsAdded_OnNextTriggerOrUpdate()
    {
        var early = new FakeLuaFunction();
        var late = new FakeLuaFunction();
        _bus.AddEventLuaListener("early", early, "self");
        _bus.TriggerLuaEvent("early", null, null);
        _bus.TriggerLuaEvent("early", 1, 2);
        Assert.Equal([["self", null], ["self", 1, 2]], early.Calls);

        _bus.AddEventLuaListener("late", late, null);
        _bus.AddEventLuaListener("late", late, null);
        _bus.AddEventLuaListener("late", late, "other");
        _bus.UpdateLuaEvent();
        _bus.TriggerLuaEvent("late", "x", null);
        Assert.Equal([["x"], ["other", "x"]], late.Calls);
    }

    [Fact]
    public void LuaListeners_CanBeRemovedSinglyOrTogether()
    {
        var first = new FakeLuaFunction();
        var second = new FakeLuaFunction();
        _bus.AddEventLuaListener("e", first, null);
        _bus.AddEventLuaListener("e", second, null);
        _bus.RemoveEventLuaListener("e", first, null);
        _bus.TriggerLuaEvent("e", 1, null);
        Assert.Empty(first.Calls);
        Assert.Single(second.Calls);

        _bus.RemoveEventLuaListener("e", null, null);
        _bus.TriggerLuaEvent("e", 1, null);
        Assert.Single(second.Calls);
        Assert.Empty(_game.Messages);

        _bus.RemoveEventLuaListener("e", second, null);
        _bus.UpdateLuaEvent();
        Assert.Contains("e尝试移除,但没有对应的事件", _game.Messages.Single().Text);

        _bus.AddEventLuaListener("e", second, null);
        _bus.UpdateLuaEvent();
        _bus.RemoveAllEventLuaListener();
        _bus.TriggerLuaEvent("e", 1, null);
        Assert.Single(second.Calls);
    }

    [Fact]
    public void LuaListeners_CanModifyTheirEvent_DuringTrigger()
    {
        var last = new FakeLuaFunction();
        FakeLuaFunction first = null!;
        first = new FakeLuaFunction(() =>
        {
            _bus.RemoveEventLuaListener("e", first, null);
            _bus.TriggerLuaEvent("e", "inner", null);
            throw new InvalidOperationException("script error");
        });
        _bus.AddEventLuaListener("e", first, null);
        _bus.AddEventLuaListener("e", last, null);

        _bus.TriggerLuaEvent("e", "outer", null);

        Assert.Single(first.Calls);
        Assert.Equal([["inner"], ["outer"]], last.Calls);
        Assert.Contains("script error", _game.Messages.Single().Text);
    }

    [Fact]
    public void TriggerLuaEvent_Throws_WhenListenerWasReleased()
    {
        var released = new FakeLuaFunction();
        _bus.AddEventLuaListener("e", released, null);
        _bus.UpdateLuaEvent();
        released.Dispose();

        Assert.Throws<EventException>(() => _bus.TriggerLuaEvent("e", 1, null));
    }

    [Fact]
    public void Cleanup_KeepsPermanentAndScriptOnlyEvents()
    {
        var script = new FakeLuaFunction();
        foreach (var name in new[] { "kept", "gone" })
        {
            _bus.AddEventListener(name, A);
            _bus.AddEventLuaListener(name, script, null);
        }

        _bus.AddEventLuaListener("scripts only", script, null);
        _bus.UpdateLuaEvent();
        _bus.MarkAsPermanent("kept");
        _bus.Cleanup();

        foreach (var name in new[] { "kept", "gone", "scripts only" })
        {
            _bus.TriggerEvent(name);
            _bus.TriggerLuaEvent(name, name, null);
        }

        Assert.Equal(["a"], _calls);
        Assert.Equal([["kept"], ["scripts only"]], script.Calls);
    }

    private void A() => _calls.Add("a");
}
