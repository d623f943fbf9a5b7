using GameEngine.Utils;

/// <summary>Tells when the player shakes the device.</summary>
public sealed class ShakeComponent : Component, IStep
{
    /// <summary>How much the upward pull must rise from one frame to the next.</summary>
    public static float delYLimit = 0.6f;

    private float _lastY;
    private Action? _onShake;
    private bool _isInitialized;

    public void Init(Action? callback)
    {
        _onShake = callback;
        _isInitialized = true;
    }

    public void Vibrate() => PhoneUtil.Vibrate();

    void IStep.Step(in FrameTime time)
    {
        if (!_isInitialized)
            return;

        var curY = Engine.Current.Input.Acceleration.Y;
        var delY = curY - _lastY;
        _lastY = curY;
        if (delY > delYLimit)
            _onShake?.Invoke();
    }
}
