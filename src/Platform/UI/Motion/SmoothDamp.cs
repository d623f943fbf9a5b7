namespace Platform;

/// <summary>A critically damped spring, which approaches its target without overshooting.</summary>
public static class SmoothDamp
{
    /// <summary>Returns the next value on the way to the target.</summary>
    /// <param name="velocity">Pass the same variable in every step.</param>
    /// <param name="smoothTime">In seconds. The movement takes about three times as long.</param>
    public static float Step(float current, float target, ref float velocity, float smoothTime, float deltaTime)
    {
        if (deltaTime <= 0)
            return current;

        var omega = 2 / Math.Max(0.0001f, smoothTime);
        var decay = MathF.Exp(-omega * deltaTime);
        var offset = current - target;
        var impulse = (velocity + omega * offset) * deltaTime;
        velocity = (velocity - omega * impulse) * decay;
        var next = target + (offset + impulse) * decay;

        // A high velocity would overshoot the target.
        if (target - current > 0 == next > target)
        {
            next = target;
            velocity = 0;
        }

        return next;
    }
}
