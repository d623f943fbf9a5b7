namespace Platform;

/// <summary>Moves the content of scroll views after its release.</summary>
public static class ScrollMotion
{
    /// <summary>In units per second. Slower content stops.</summary>
    private const float MinSpeed = 1;

    /// <summary>Returns the next position of the content. It springs back if it is past its end, and otherwise slows down.</summary>
    /// <param name="springBack">The move back to the end, or 0 on an axis on which the content isn't past its end.</param>
    /// <param name="elasticity">Approximate duration of springing back, in seconds.</param>
    /// <param name="decelerationRate">Fraction of the speed that remains after one second.</param>
    public static Vector2 Step(
        Vector2 position, Vector2 springBack, ref Vector2 velocity, float elasticity, float decelerationRate, float deltaTime)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            var speed = velocity[axis];
            if (springBack[axis] == 0)
            {
                speed = StopIfSlow(speed * MathF.Pow(decelerationRate, deltaTime));
                position[axis] += speed * deltaTime;
            }
            else
            {
                var end = position[axis] + springBack[axis];
                var next = SmoothDamp.Step(position[axis], end, ref speed, elasticity, deltaTime);

                // With a low elasticity, content arrives fast. It must not glide on. In long lists, the last steps are lost to rounding.
                var hasArrived = MathF.Abs(end - next) <= ScrollBounds.Tolerance || next == position[axis];
                (position[axis], speed) = hasArrived ? (end, 0) : (next, StopIfSlow(speed));
            }

            velocity[axis] = speed;
        }

        return position;
    }

    private static float StopIfSlow(float speed) => MathF.Abs(speed) < MinSpeed ? 0 : speed;
}
