using GameEngine.Utils;

/// <summary>Notifies a callback when the player shakes the device.</summary>
public sealed class ShakeComponent : Component, IStep
{
    /// <summary>Minimum increase of the vertical acceleration between two frames that counts as a shake.</summary>
    public static float delYLimit = 0.6f;

    private float _lastAccelerationY;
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
        var delY = curY - _lastAccelerationY;
        _lastAccelerationY = curY;
        if (delY > delYLimit)
            _onShake?.Invoke();
    }
}
