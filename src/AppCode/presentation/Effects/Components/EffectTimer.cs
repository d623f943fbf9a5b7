using Game.Extend.Effect;

namespace GameEngine.EffectNS;

/// <summary>Ends its object when its time has run out.</summary>
public sealed class EffectTimer : Component, IStep, IRunsOnce
{
    /// <summary>Seconds that are left.</summary>
    public float timer;

    void IStep.Step(in FrameTime time)
    {
        timer -= time.Delta;
        if (timer <= 0)
            SceneObject.Destroy();
    }
}
