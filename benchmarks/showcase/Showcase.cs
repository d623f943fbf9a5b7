/*
 * Builds the content, renders a scene in a hidden window and saves the last frame as an image. Run
 * packs the models, starts the engine and opens all bundles, since the exhibits get their assets
 * from open bundles through Load. BuildMeadow follows with light, camera and ground, before the
 * exhibits, because YardExhibit reads the direction of the sun. Only then are the exhibits or a
 * single model built and the frames run.
 */
using System.Reflection;

namespace Bench.Showcase;

/// <summary>Renders a scene with all features of the platform to out/showcase.png, for a visual check.</summary>
/// <remarks>"./bench showcase" shows everything, and "./bench showcase 10001 walk" a single figure.</remarks>
internal static class Showcase
{
    private const int Width = 1280;
    private const int Height = 720;
    /// <summary>
    /// With the pause after each frame, this is at least 0.9 seconds, in which particles spread and
    /// the walker gets to its final place.
    /// </summary>
    private const int Frames = 90;

    private static readonly Action[] s_exhibits = [FigureExhibit.Build, YardExhibit.Build, ParticleExhibit.Build];

    public static void Run(ReadOnlySpan<string> modelAndClip)
    {
        var package = PackModels();
        using var window = NativeWindow.OpenHidden(Width, Height);
        using var engine = new Engine(new EngineOptions { Window = window, Graphics = GraphicsDevice.CreateOpenGl(window) });
        foreach (var path in Directory.GetFiles(package, "*.assetbundle", SearchOption.AllDirectories))
            Bundle.Open(path);

        BuildMeadow();
        // Two arguments select a boss if the game has a folder for it. Otherwise the first must be
        // the number of a normal model, or parsing throws. Any other count of arguments shows all
        // exhibits.
        if (modelAndClip is [var boss, var state] && Directory.Exists($"game/Model/Boss/{boss}"))
            BossSheet.Build(boss, state);
        else if (modelAndClip is [var model, var clip])
            FigureSheet.Build(int.Parse(model), clip);
        else
            Array.ForEach(s_exhibits, static build => build());

        for (var frame = 0; frame < Frames; frame++)
        {
            engine.RunFrame();
            Thread.Sleep(10);
        }

        var image = new Texture2D(Width, Height, TextureFormat.Rgb24);
        image.ReadPixels(new Rect(0, 0, Width, Height));
        // The folder exists by now, since PackModels creates its own folders inside it.
        var file = Path.GetFullPath("out/showcase.png");
        File.WriteAllBytes(file, image.EncodePng());
        Console.WriteLine(file);
    }

    /// <summary>Loads an asset, given as "bundle:name".</summary>
    public static T Load<T>(string name) where T : EngineObject
    {
        var parts = name.Split(':');
        // Throws if no open bundle has the name, so a missing bundle shows up here and not later
        // in the exhibit.
        return Engine.Current.OpenBundles.First(bundle => bundle.Name == parts[0]).Load<T>(parts[1])!;
    }

    /// <summary>Builds the game content that the exhibits need.</summary>
    private static string PackModels()
    {
        var game = Path.GetFullPath("out/showcase/game");
        // Links just these folders into a small game folder, so that the builder packs them alone
        // and nothing is copied. Links from an earlier run are kept.
        foreach (var folder in new[] { "Model", "Data/SLGAni", "shader" })
        {
            var link = Path.Combine(game, folder);
            Directory.CreateDirectory(Path.GetDirectoryName(link)!);
            if (!Directory.Exists(link))
                Directory.CreateSymbolicLink(link, Path.GetFullPath(Path.Combine("game", folder)));
        }

        var package = Path.GetFullPath("out/showcase/package");
        // The outer array is the argument list for reflection, and its single element is the
        // string array that the entry point takes.
        Assembly.Load("ContentBuilder").EntryPoint!.Invoke(null, [new[] { game, package }]);
        return package;
    }

    private static void BuildMeadow()
    {
        new SceneObject("sun").AddComponent<Sun>().Transform.EulerAngles = new Vector3(50, 40, 0);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.FieldOfView = 35;
        camera.Transform.Position = new Vector3(0, 9, -16);
        camera.Transform.LookAt(new Vector3(0, 0, 1));
        camera.BackgroundColor = new Color(0.62f, 0.76f, 0.86f);

        var mesh = new Mesh { Name = "meadow" };
        mesh.SetVertices([new(-200, 0, -50), new(-200, 0, 300), new(200, 0, 300), new(200, 0, -50)]);
        mesh.SetUvs(0, new Vector2[4]);
        // This order makes the normals point up: the cross product of the first two edges is +y.
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        mesh.ComputeNormals();
        var ground = new SceneObject("meadow").AddComponent<MeshRenderer>();
        ground.Mesh = mesh;
        ground.SharedMaterial = new Material(Shader.Find("Lit"));
        ground.SharedMaterial.SetColor("_Color", new Color(0.5f, 0.62f, 0.36f));
    }
}
