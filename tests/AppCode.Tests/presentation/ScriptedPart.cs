namespace AppCode.Tests.presentation;

/// <summary>Stands for a template's part with a script, which may do anything when it wakes or sleeps.</summary>
internal sealed class ScriptedPart : Component
{
    public Action? Wakes { get; set; }

    public Action? Sleeps { get; set; }

    protected override void OnEnabled() => Wakes?.Invoke();

    protected override void OnDisabled()
    {
        var sleeps = Sleeps;
        Sleeps = null;
        sleeps?.Invoke();
    }
}
