namespace Platform.Tests.Scene;

/// <summary>Records its callbacks as "name.callback".</summary>
internal class Recorder : Component, IStep, ILateStep
{
    public static readonly List<string> Calls = [];

    public string? failIn;

    /// <summary>Called with the name of each callback.</summary>
    public Action<string>? react;

    public static string TakeCalls()
    {
        var calls = string.Join(' ', Calls);
        Calls.Clear();
        return calls;
    }

    void IStep.Step(in FrameTime time) => Note("step");

    void ILateStep.LateStep(in FrameTime time) => Note("late");

    protected internal override void OnCreated() => Note("created");

    protected internal override void OnEnabled() => Note("enabled");

    protected internal override void OnStart() => Note("start");

    protected internal override void OnDisabled() => Note("disabled");

    protected internal override void OnDestroyed() => Note("destroyed");

    private void Note(string callback)
    {
        Calls.Add($"{Name}.{callback}");
        react?.Invoke(callback);
        if (failIn == callback)
            throw new InvalidOperationException($"{Name} fails");
    }
}
