namespace LuaInterface;

/// <summary>Runs the scripts' frame events.</summary>
internal sealed class LuaLooper : Component, IStep, ILateStep, IFixedStep
{
    private LuaState? _state;

    /// <summary>The Lua state that receives the events; null stops them.</summary>
    public LuaState? State
    {
        get => _state is { IsClosed: false } ? _state : null;
        set => _state = value;
    }

    void IStep.Step(in FrameTime time)
    {
        State?.ReleaseUnusedHandles();
        State?.Update(time.Delta, time.UnscaledDelta);
    }

    void ILateStep.LateStep(in FrameTime time) => State?.LateUpdate(time.Delta, time.UnscaledDelta);

    void IFixedStep.FixedStep(in FrameTime time) => State?.FixedUpdate(time.Delta, time.UnscaledDelta);
}
