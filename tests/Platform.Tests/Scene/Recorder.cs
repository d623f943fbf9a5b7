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

    void IStep.Step(in FrameTime time) => Record("step");

    void ILateStep.LateStep(in FrameTime time) => Record("late");

    protected internal override void OnCreated() => Record("created");

    protected internal override void OnEnabled() => Record("enabled");

    protected internal override void OnStart() => Record("start");

    protected internal override void OnDisabled() => Record("disabled");

    protected internal override void OnDestroyed() => Record("destroyed");

    private void Record(string callback)
    {
        Calls.Add($"{Name}.{callback}");
        react?.Invoke(callback);
        if (failIn == callback)
            throw new InvalidOperationException($"{Name} fails");
    }
}
