using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Shows its object's children after a delay, each time the component is enabled.</summary>
public sealed class Delay : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime = 1;

    private FrameTask? _waiting;

    protected override void OnEnabled()
    {
        if (_waiting != null)
            return;

        ShowChildren(false);
        _waiting = StartTask(ShowLater());
    }

    protected override void OnDisabled()
    {
        if (_waiting != null)
            StopTask(_waiting);
        _waiting = null;
    }

    private IEnumerator ShowLater()
    {
        yield return new WaitSeconds(delayTime);
        ShowChildren(true);
        _waiting = null;
    }

    private void ShowChildren(bool isShown)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(isShown);
    }
}
