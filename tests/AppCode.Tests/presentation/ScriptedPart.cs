namespace AppCode.Tests.presentation;

/// <summary>Stands in for a scripted component of a template, which can do anything when it is enabled or disabled.</summary>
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
