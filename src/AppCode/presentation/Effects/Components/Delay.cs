using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Shows its object's children after a delay, each time the component is enabled.</summary>
public sealed class Delay : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime = 1;

    private Coroutine? _showCoroutine;

    protected override void OnEnabled()
    {
        if (_showCoroutine != null)
            return;

        ShowChildren(false);
        _showCoroutine = StartCoroutine(ShowLater());
    }

    protected override void OnDisabled()
    {
        if (_showCoroutine != null)
            StopCoroutine(_showCoroutine);
        _showCoroutine = null;
    }

    private IEnumerator ShowLater()
    {
        yield return new WaitSeconds(delayTime);
        ShowChildren(true);
        _showCoroutine = null;
    }

    private void ShowChildren(bool isShown)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(isShown);
    }
}
