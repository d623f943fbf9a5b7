namespace LuaInterface;

/// <summary>Runs the scripts' listeners for Update, LateUpdate and FixedUpdate.</summary>
internal sealed class LuaFrameEventRunner : Component, IStep, ILateStep, IFixedStep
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
        State?.Update(time.DeltaTime, time.UnscaledDeltaTime);
    }

    void ILateStep.LateStep(in FrameTime time) => State?.LateUpdate(time.DeltaTime, time.UnscaledDeltaTime);

    void IFixedStep.FixedStep(in FrameTime time) => State?.FixedUpdate(time.DeltaTime, time.UnscaledDeltaTime);
}
