namespace GameEngine.Utils;

/// <summary>Pinches on a screen; meanwhile the scene hears nothing.</summary>
[LuaVisible]
public sealed class TouchUIHelper
{
    private static readonly PerRun<TouchUIHelper> s_instance = new(static () => new TouchUIHelper(), static touch => touch.DisableTouch());

    private TouchSceneHelper.Touch2StartFunc? m_touch2StartFunc;
    private TouchSceneHelper.Touch2UpdateFunc? m_touch2UpdateFunc;
    private TouchSceneHelper.TouchClickFunc? m_touchUpFunc;
    private int m_originalLayer;
    private bool m_isEnable;
    private bool m_isTouch2Down;
    private float m_lastTouch2Dist;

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

        m_touch2StartFunc = touch2StartFunc;
        m_touch2UpdateFunc = touch2UpdateFunc;
        m_touchUpFunc = touchUpFunc;

        // A second screen must not take the first one's layers for the scene's.
        if (!m_isEnable)
            m_originalLayer = gestures.PickableLayers;
        m_isEnable = true;
        gestures.IsUiMode = true;
        gestures.PickableLayers = LayerType.GetLayerMask(LayerType.LAYER_UI);
        gestures.Listeners.TwoStarted = StartTwo;
        gestures.Listeners.TwoHeld = HoldTwo;
        gestures.Listeners.TwoReleased = ReleaseTwo;
    }

    public void DisableTouch()
    {
        if (!m_isEnable || TouchGestures.Current is not TouchGestures gestures)
            return;

        m_isEnable = false;
        gestures.IsUiMode = false;
        gestures.PickableLayers = m_originalLayer;
        m_originalLayer = 0;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void Update(float unscaledTime)
    {
    }

    private void StartTwo(Gesture gesture)
    {
        m_isTouch2Down = true;
        m_lastTouch2Dist = gesture.TwoFingerDistance;
        m_touch2StartFunc?.Invoke(gesture);
    }

    private void HoldTwo(Gesture gesture)
    {
        if (!m_isTouch2Down)
            return;

        var change = gesture.TwoFingerDistance - m_lastTouch2Dist;
        m_lastTouch2Dist = gesture.TwoFingerDistance;
        m_touch2UpdateFunc?.Invoke(change, gesture);
    }

    private void ReleaseTwo(Gesture gesture)
    {
        m_touchUpFunc?.Invoke(gesture);
        m_isTouch2Down = false;
    }
}
