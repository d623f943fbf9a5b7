/*
 * Builds three particle systems at one spot, which together look like a burning fire, and a trail
 * behind a moving object. AddParticles creates the object, material and texture for each system,
 * and Build then sets what makes it smoke, fire or sparks. The trail needs no texture, but a
 * CircularMotion on the same object, since it only shows where that object has been.
 */
namespace Bench.Showcase;

/// <summary>A fire with smoke and sparks, and an invisible ball that leaves a trail.</summary>
internal static class ParticleExhibit
{
    public static void Build()
    {
        var smoke = AddParticles("smoke", "Particles/Blended", new Vector3(-6, 0.8f, -5.5f));
        (smoke.EmissionRate, smoke.StartLifetime, smoke.StartSpeed, smoke.StartSize, smoke.Variation) = (14, 4, 1.2f, 2.2f, 0.35f);
        (smoke.Radius, smoke.SpreadAngle, smoke.HasRandomRotation, smoke.Spin, smoke.Drag) = (0.2f, 12, true, 30, 0.15f);
        smoke.Acceleration = new Vector3(0.25f, 0, 0);
        // A puff starts at a quarter of its size and grows quickly at first, then more slowly, as
        // the slopes of 1.5 and 0.3 show.
        smoke.SizeOverLifetime = new Curve(new CurveKey(0, 0.25f, 1.5f, 1.5f), new CurveKey(1, 1, 0.3f, 0.3f));
        // The first and last colors have an alpha of 0, so that puffs neither pop up nor vanish
        // suddenly.
        smoke.ColorsOverLifetime =
            [new(0.25f, 0.22f, 0.2f, 0), new(0.42f, 0.4f, 0.39f, 0.45f), new(0.6f, 0.6f, 0.6f, 0.25f), new(0.75f, 0.75f, 0.75f, 0)];

        var fire = AddParticles("fire", "Particles/Glowing", new Vector3(-6, 0.1f, -5.5f));
        (fire.EmissionRate, fire.StartLifetime, fire.StartSpeed, fire.StartSize, fire.Variation) = (40, 0.8f, 1.3f, 0.9f, 0.4f);
        (fire.Radius, fire.SpreadAngle, fire.HasRandomRotation) = (0.25f, 8, true);
        // Flames are largest at 30% of their life and shrink to a tenth, which gives the fire a
        // pointed top.
        fire.SizeOverLifetime = new Curve(new CurveKey(0, 0.7f), new CurveKey(0.3f, 1), new CurveKey(1, 0.1f));
        fire.ColorsOverLifetime = [new(1, 0.75f, 0.3f, 0), new(1, 0.6f, 0.2f, 0.7f), new(0.9f, 0.25f, 0.05f, 0.4f), new(0.5f, 0.05f, 0, 0)];

        var sparks = AddParticles("sparks", "Particles/Glowing", new Vector3(-6, 0.4f, -5.5f));
        (sparks.EmissionRate, sparks.StartLifetime, sparks.StartSpeed, sparks.StartSize, sparks.Variation) = (16, 1.3f, 3.5f, 0.07f, 0.5f);
        (sparks.SpreadAngle, sparks.Stretch) = (35, 0.06f);
        sparks.Acceleration = new Vector3(0, -2, 0);
        sparks.ColorsOverLifetime = [new(1, 0.85f, 0.5f), new(1, 0.5f, 0.1f), new(1, 0.3f, 0, 0)];

        var trail = new SceneObject("ball").AddComponent<CircularMotion>().AddComponent<TrailRenderer>();
        (trail.Lifetime, trail.Width) = (0.6f, 0.5f);
        // The slope of -1 at both ends makes the width fall in a straight line to zero.
        trail.WidthCurve = new Curve(new CurveKey(0, 1, -1, -1), new CurveKey(1, 0, -1, -1));
        trail.Colors = [new(1, 0.95f, 0.7f, 0.9f), new(0.9f, 0.3f, 0.1f, 0.6f), new(0.6f, 0.1f, 0.1f, 0)];
        trail.SharedMaterial = new Material(Shader.Find("Particles/Blended"));
    }

    private static ParticleSystem AddParticles(string name, string shader, Vector3 position)
    {
        var system = new SceneObject(name).AddComponent<ParticleSystem>();
        system.Transform.Position = position;
        system.SharedMaterial = new Material(Shader.Find(shader));
        system.SharedMaterial.SetTexture("_MainTex", CreateSmokeTexture());
        return system;
    }

    /// <summary>
    /// Draws a white disc with a soft edge. Only alpha varies, so the color comes entirely from the
    /// particles.
    /// </summary>
    private static Texture2D CreateSmokeTexture()
    {
        const int size = 64;
        var texture = new Texture2D(size, size, TextureFormat.Rgba32);
        for (var i = 0; i < size * size; i++)
        {
            // The distance from the middle of the texture to the center of the texel, scaled so
            // that 1 is the middle of an edge. Corners come to about 1.39, which the next step
            // clamps to an alpha of 0.
            var distance = new Vector2(i % size - size / 2f + 0.5f, i / size - size / 2f + 0.5f).Length() * 2 / size;
            var alpha = Math.Max(1 - distance, 0);
            // This smoothstep curve is flat at both ends, so neither the center nor the rim shows
            // a crease: 0.25 becomes about 0.16, and 0.5 stays 0.5.
            texture.Pixels[i] = new Color(1, 1, 1, alpha * alpha * (3 - 2 * alpha));
        }

        texture.Apply();
        return texture;
    }

    private sealed class CircularMotion : Component, IStep
    {
        public void Step(in FrameTime time)
        {
            // The angle grows by 4 radians per unit of time, so a trail with a lifetime of 0.6
            // covers 2.4 radians, a bit more than a third of the ellipse.
            var (sine, cosine) = MathF.SinCos(time.Time * 4);
            Transform.Position = new Vector3(0.5f + cosine * 1.4f, 1.8f + sine * 0.9f, -4);
        }
    }
}
