using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Ends its object after a while.</summary>
public sealed class TimedObjectDestructor : Component
{
    /// <summary>Seconds.</summary>
    public float timeOut = 1;

    /// <summary>Whether the objects below live on.</summary>
    public bool detachChildren;

    protected override void OnCreated() => StartTask(EndLater());

    private IEnumerator EndLater()
    {
        yield return new WaitSeconds(timeOut);
        while (detachChildren && Transform.ChildCount > 0)
            Transform.GetChild(0).SetParent(null);
        SceneObject.Destroy();
    }
}
