using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Shows its object's children after a delay, each time the component is enabled.</summary>
public sealed class Delay : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime = 1;

    private FrameTask? _showTask;

    protected override void OnEnabled()
    {
        if (_showTask != null)
            return;

        ShowChildren(false);
        _showTask = StartTask(ShowLater());
    }

    protected override void OnDisabled()
    {
        if (_showTask != null)
            StopTask(_showTask);
        _showTask = null;
    }

    private IEnumerator ShowLater()
    {
        yield return new WaitSeconds(delayTime);
        ShowChildren(true);
        _showTask = null;
    }

    private void ShowChildren(bool isShown)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(isShown);
    }
}
