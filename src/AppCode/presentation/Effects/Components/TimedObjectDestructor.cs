using GameEngine.Utils;

namespace Game.Extend.Effect;

/// <summary>Ends its object after a while.</summary>
public sealed class TimedObjectDestructor : Component, IRunsOnce
{
    /// <summary>Seconds.</summary>
    public float timeOut = 1;

    /// <summary>Whether the objects below live on.</summary>
    public bool detachChildren;

    // Its own tasks would stop while the object is hidden.
    protected override void OnCreated() => CoroutineMgr.instance.WaitForSeconds(timeOut, End);

    private void End()
    {
        if (this == null)
            return;

        while (detachChildren && Transform.ChildCount > 0)
            Transform.GetChild(0).SetParent(null);
        SceneObject.Destroy();
    }
}
