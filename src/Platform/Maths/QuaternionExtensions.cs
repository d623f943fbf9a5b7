namespace Platform;

/// <summary>Rotations in a left-handed space with y up. Angles are in degrees.</summary>
public static class QuaternionExtensions
{
    private const float RadiansPerDegree = MathF.PI / 180;
    private const float DegreesPerRadian = 180 / MathF.PI;

    /// <summary>Returns the angles around the axes, applied in the order z, x, y. Each is at least 0 and less than 360.</summary>
    public static Vector3 ToEuler(this Quaternion rotation)
    {
        var sineX = 2 * (rotation.W * rotation.X - rotation.Y * rotation.Z);
        if (MathF.Abs(sineX) > 0.99999f)
        {
            // Gimbal lock: y and z rotate around the same axis, so y gets the whole angle.
            var y = MathF.Atan2(
                2 * (rotation.W * rotation.Y - rotation.X * rotation.Z), 1 - 2 * (rotation.Y * rotation.Y + rotation.Z * rotation.Z));
            return new Vector3(sineX > 0 ? 90 : 270, ToPositiveDegrees(y), 0);
        }

        return new Vector3(
            ToPositiveDegrees(MathF.Asin(sineX)),
            ToPositiveDegrees(MathF.Atan2(
                2 * (rotation.W * rotation.Y + rotation.X * rotation.Z), 1 - 2 * (rotation.X * rotation.X + rotation.Y * rotation.Y))),
            ToPositiveDegrees(MathF.Atan2(
                2 * (rotation.W * rotation.Z + rotation.X * rotation.Y), 1 - 2 * (rotation.X * rotation.X + rotation.Z * rotation.Z))));
    }

    private static float ToPositiveDegrees(float radians)
    {
        var degrees = radians * DegreesPerRadian;
        if (degrees < 0)
            degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }

    extension(Quaternion)
    {
        /// <summary>Rotates around z, then x, then y.</summary>
        public static Quaternion Euler(float x, float y, float z) =>
            Quaternion.CreateFromYawPitchRoll(y * RadiansPerDegree, x * RadiansPerDegree, z * RadiansPerDegree);

        public static Quaternion Euler(Vector3 degrees) => Quaternion.Euler(degrees.X, degrees.Y, degrees.Z);

        public static Quaternion AngleAxis(float degrees, Vector3 axis)
        {
            var direction = axis.ToDirection();
            return direction == Vector3.Zero
                ? Quaternion.Identity
                : Quaternion.CreateFromAxisAngle(direction, degrees * RadiansPerDegree);
        }

        public static Quaternion AroundY(float degrees) => Quaternion.AngleAxis(degrees, Vector3.UnitY);

        /// <summary>Rotates +z to the direction and +y as close to up as possible. Returns identity for a zero direction.</summary>
        public static Quaternion LookRotation(Vector3 forward) => Quaternion.LookRotation(forward, Vector3.UnitY);

        public static Quaternion LookRotation(Vector3 forward, Vector3 up)
        {
            var z = forward.ToDirection();
            if (z == Vector3.Zero)
                return Quaternion.Identity;

            var x = Vector3.Cross(up, z).ToDirection();
            if (x == Vector3.Zero)
                return Quaternion.FromTo(Vector3.UnitZ, z);

            var y = Vector3.Cross(z, x);
            return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
                x.X, x.Y, x.Z, 0,
                y.X, y.Y, y.Z, 0,
                z.X, z.Y, z.Z, 0,
                0, 0, 0, 1)));
        }

        /// <summary>Returns the shortest rotation from one direction to another.</summary>
        public static Quaternion FromTo(Vector3 from, Vector3 to)
        {
            var start = from.ToDirection();
            var end = to.ToDirection();
            var cosine = Vector3.Dot(start, end);
            if (cosine < -0.999999f)
            {
                var side = Vector3.Cross(Vector3.UnitX, start).ToDirection();
                if (side == Vector3.Zero)
                    side = Vector3.UnitY;
                return Quaternion.CreateFromAxisAngle(side, MathF.PI);
            }

            return Quaternion.Normalize(new Quaternion(Vector3.Cross(start, end), 1 + cosine));
        }

        /// <summary>Angle between two rotations, from 0 to 180.</summary>
        public static float Angle(Quaternion a, Quaternion b)
        {
            var cosine = Math.Min(Math.Abs(Quaternion.Dot(a, b)), 1);
            return cosine > 0.999999f ? 0 : MathF.Acos(cosine) * 2 * DegreesPerRadian;
        }
    }
}
