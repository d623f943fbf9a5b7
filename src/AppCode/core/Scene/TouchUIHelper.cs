namespace GameEngine.Utils;

/// <summary>Detects pinches on a UI screen. While detection is enabled, the scene receives no touches.</summary>
[LuaVisible]
public sealed class TouchUIHelper
{
    private static readonly SessionSingleton<TouchUIHelper> s_instance =
        new(static () => new TouchUIHelper(), static touch => touch.DisableTouch());

    private TouchSceneHelper.Touch2StartFunc? _onPinchStart;
    private TouchSceneHelper.Touch2UpdateFunc? _onPinch;
    private TouchSceneHelper.TouchClickFunc? _onPinchEnd;
    private int _sceneLayerMask;
    private bool _isEnabled;
    private bool _isPinching;
    private float _lastPinchDistance;

    private TouchUIHelper()
    {
    }

    public static TouchUIHelper Instance => s_instance.Value;

    public void EnableTouch(
        TouchSceneHelper.Touch2StartFunc? touch2StartFunc, TouchSceneHelper.Touch2UpdateFunc? touch2UpdateFunc,
        TouchSceneHelper.TouchClickFunc? touchUpFunc)
    {
        if (TouchGestures.Current is not TouchGestures gestures)
            return;

        _onPinchStart = touch2StartFunc;
        _onPinch = touch2UpdateFunc;
        _onPinchEnd = touchUpFunc;

        // If another screen has already enabled the detection, the current layers aren't the scene's.
        if (!_isEnabled)
            _sceneLayerMask = gestures.PickableLayers;
        _isEnabled = true;
        gestures.IsUIMode = true;
        gestures.PickableLayers = LayerType.GetLayerMask(LayerType.LAYER_UI);
        gestures.Listeners.PinchStarted = StartPinch;
        gestures.Listeners.PinchHeld = UpdatePinch;
        gestures.Listeners.PinchReleased = EndPinch;
    }

    public void DisableTouch()
    {
        if (!_isEnabled || TouchGestures.Current is not TouchGestures gestures)
            return;

        _isEnabled = false;
        gestures.IsUIMode = false;
        gestures.PickableLayers = _sceneLayerMask;
        _sceneLayerMask = 0;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void Update(float unscaledTime)
    {
    }

    private void StartPinch(Gesture gesture)
    {
        _isPinching = true;
        _lastPinchDistance = gesture.FingerDistance;
        _onPinchStart?.Invoke(gesture);
    }

    private void UpdatePinch(Gesture gesture)
    {
        if (!_isPinching)
            return;

        var change = gesture.FingerDistance - _lastPinchDistance;
        _lastPinchDistance = gesture.FingerDistance;
        _onPinch?.Invoke(change, gesture);
    }

    private void EndPinch(Gesture gesture)
    {
        _onPinchEnd?.Invoke(gesture);
        _isPinching = false;
    }
}
