/*
 * Hides the direct children on enabling and shows them when a coroutine has waited for delayTime.
 * Disabling during the wait cancels it and leaves them hidden, and the next enabling starts the
 * full delay again.
 */
using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Shows its object's children after a delay, each time the component is enabled.</summary>
public sealed class Delay : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime = 1;

    /// <summary>
    /// Set only while a wait is running, in which case OnEnabled starts no second one.
    /// </summary>
    private Coroutine? _showCoroutine;

    protected override void OnEnabled()
    {
        if (_showCoroutine != null)
            return;

        SetChildrenVisible(false);
        _showCoroutine = StartCoroutine(ShowChildrenLater());
    }

    protected override void OnDisabled()
    {
        if (_showCoroutine != null)
            StopCoroutine(_showCoroutine);
        _showCoroutine = null;
    }

    private IEnumerator ShowChildrenLater()
    {
        yield return new WaitForSeconds(delayTime);
        SetChildrenVisible(true);
        _showCoroutine = null;
    }

    private void SetChildrenVisible(bool visible)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(visible);
    }
}
