namespace Platform;

/// <summary>
/// The scene's directional light. It shines along its object's forward axis. If there are several, the one enabled last is used.
/// </summary>
public sealed class Sun : Component
{
    [Saved]
    public Color Color { get; set; } = Color.White;

    [Saved]
    public float Intensity { get; set; } = 1;

    protected internal override void OnEnabled() => Engine.Current.Graphics.Suns.Add(this);

    protected internal override void OnDisabled() => Engine.Current.Graphics.Suns.Remove(this);
}
