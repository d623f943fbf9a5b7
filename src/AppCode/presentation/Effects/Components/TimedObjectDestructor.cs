using GameEngine.Utils;

namespace Game.Extend.Effect;

/// <summary>Destroys its object after a delay.</summary>
public sealed class TimedObjectDestructor : Component, INonPoolable
{
    /// <summary>In seconds.</summary>
    public float timeOut = 1;

    /// <summary>Whether to keep the object's children.</summary>
    public bool detachChildren;

    // Uses the global coroutine manager, because the component's own coroutines would stop when the object is hidden.
    protected override void OnCreated() => CoroutineMgr.instance.WaitForSeconds(timeOut, DestroyObject);

    private void DestroyObject()
    {
        if (this == null)
            return;

        while (detachChildren && Transform.ChildCount > 0)
            Transform.GetChild(0).SetParent(null);
        SceneObject.Destroy();
    }
}
