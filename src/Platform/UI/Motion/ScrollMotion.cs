namespace Platform;

/// <summary>Calculates how the content of a scroll view moves.</summary>
public static class ScrollMotion
{
    /// <summary>In units per second. Slower content stops.</summary>
    private const float MinSpeed = 1;

    /// <summary>
    /// Converts a movement of the mouse wheel to one of the content, both in notches. If only one axis scrolls, it follows the wheel axis
    /// that has moved farther.
    /// </summary>
    public static Vector2 FromWheel(Vector2 notches, bool horizontal, bool vertical)
    {
        var (x, y) = (notches.X, -notches.Y);
        if (vertical && !horizontal)
            return new Vector2(0, MathF.Abs(x) > MathF.Abs(y) ? x : y);
        if (horizontal && !vertical)
            return new Vector2(MathF.Abs(y) > MathF.Abs(x) ? y : x, 0);
        return new Vector2(x, y);
    }

    /// <summary>Returns the velocity of dragged content, averaged over several frames.</summary>
    /// <param name="velocity">The result of the last frame.</param>
    /// <param name="movement">The content's movement since the last frame.</param>
    public static Vector2 MeasureVelocity(Vector2 velocity, Vector2 movement, float deltaTime) =>
        Vector2.Lerp(velocity, movement / deltaTime, Math.Min(1, deltaTime * 10));

    /// <summary>Returns the next position of released content. It springs back if it is past its end, and otherwise slows down.</summary>
    /// <param name="springBack">The move back to the end, or 0 on an axis on which the content isn't past its end.</param>
    /// <param name="elasticity">In seconds. Springing back takes about three times as long.</param>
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
                var isReturning = speed * springBack[axis] >= 0;
                var next = SmoothDamp.Step(position[axis], end, ref speed, elasticity, deltaTime);

                // With a low elasticity, content arrives fast. It must not glide on. In long lists, the last steps are lost to rounding.
                var hasArrived = MathF.Abs(end - next) <= ScrollBounds.Tolerance || (isReturning && next == position[axis]);
                (position[axis], speed) = hasArrived ? (end, 0) : (next, StopIfSlow(speed));
            }

            velocity[axis] = speed;
        }

        return position;
    }

    private static float StopIfSlow(float speed) => MathF.Abs(speed) < MinSpeed ? 0 : speed;
}
