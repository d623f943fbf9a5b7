using Game.Extend.Effect;

namespace GameEngine.EffectNS;

/// <summary>Destroys its object when the timer has run out.</summary>
public sealed class EffectTimer : Component, IStep, INonPoolable
{
    /// <summary>Remaining time, in seconds.</summary>
    public float timer;

    void IStep.Step(in FrameTime time)
    {
        timer -= time.DeltaTime;
        if (timer <= 0)
            SceneObject.Destroy();
    }
}
