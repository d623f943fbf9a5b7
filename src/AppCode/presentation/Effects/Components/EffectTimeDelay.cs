using GameEngine.Utils;

namespace Game.Extend.Effect;

/// <summary>Shows or hides another object, or starts or stops its animation, after a delay.</summary>
public sealed class EffectTimeDelay : Component, INonPoolable
{
    public EffectTimeDelayMode ModeSet;

    /// <summary>In seconds.</summary>
    public float timeDelay;

    public Transform? trans;

    // Uses the global coroutine manager, because the component's own coroutines would stop when the effect is hidden.
    protected override void OnStart() => CoroutineMgr.instance.WaitForSeconds(timeDelay, ApplyMode);

    private void ApplyMode()
    {
        if (this == null || trans == null)
            return;

        var target = trans.SceneObject;
        if (ModeSet is EffectTimeDelayMode.GameObjectOn or EffectTimeDelayMode.GameObjectOff)
        {
            target.SetActive(ModeSet == EffectTimeDelayMode.GameObjectOn);
            return;
        }

        var player = target.GetComponent<AnimationPlayer>();
        if (player == null)
            return;

        if (ModeSet == EffectTimeDelayMode.AnimationStart)
            player.Play();
        else if (ModeSet == EffectTimeDelayMode.AnimationStop)
            player.Stop();
    }

    /// <summary>The two emitter modes have no effect.</summary>
    public enum EffectTimeDelayMode
    {
        None = 0,
        GameObjectOn = 1,
        GameObjectOff = 2,
        EmitterOn = 3,
        EmitterOff = 4,
        AnimationStart = 5,
        AnimationStop = 6,
    }
}
