namespace AppCode.Tests.presentation;

/// <summary>Stands in for a scripted component of a template, which can do anything when it is enabled or disabled.</summary>
internal sealed class ScriptedComponent : Component
{
    public Action? WhenEnabled { get; set; }

    public Action? WhenDisabled { get; set; }

    protected override void OnEnabled() => WhenEnabled?.Invoke();

    protected override void OnDisabled()
    {
        var callback = WhenDisabled;
        WhenDisabled = null;
        callback?.Invoke();
    }
}
