/*
 * Fills a smoke system to a steady state, then times one simulation step together with writing its
 * quads for a camera. The second report checks that such a step allocates nothing.
 */
namespace Bench.Particles;

/// <summary>Main thread time for particles.</summary>
internal static class ParticleBenchmarks
{
    private const int ParticleCount = 10_000;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var camera = new SceneObject("camera").AddComponent<Camera>();
        // Emits 10,000 particles per second that live for about a second, which keeps the system
        // near its maximum.
        var smoke = new SceneObject("smoke").AddComponent<ParticleSystem>();
        (smoke.MaxParticles, smoke.EmissionRate, smoke.StartLifetime, smoke.Variation) = (ParticleCount, ParticleCount, 1.05f, 0.05f);
        smoke.ColorsOverLifetime = [Color.White, Color.Clear];
        smoke.SizeOverLifetime = Curve.Linear;
        // Two seconds exceed the lifetime, so births and deaths are balanced before measuring.
        smoke.Advance(2);
        var quads = new QuadMesh();

        Measure.ReportAtMost($"simulate {smoke.ParticleCount} particles and build their mesh",
            Measure.Nanoseconds(Draw, 20) / 1e6, "ms", 0.5);
        Measure.ReportAtMost("particles: allocated", Measure.AllocatedBytes(Draw), "bytes", 0);

        void Draw()
        {
            smoke.Advance(1 / 60f);
            // Reusing one mesh lets its storage be kept between frames.
            quads.Clear();
            smoke.Write(quads, camera);
        }
    }
}
