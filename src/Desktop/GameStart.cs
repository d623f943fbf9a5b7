using System.Numerics;

namespace Desktop;

/// <summary>Starts what the window shows: a small scene that has a bit of everything the renderer can do.</summary>
internal static class GameStart
{
    public static void Run(Engine engine)
    {
        var look = engine.Graphics.Look;
        (look.HasFog, look.FogColor, look.FogStart, look.FogEnd) = (true, new Color(0.83f, 0.88f, 0.92f), 20, 90);
        look.Skybox = new Material(Shader.Find("Sky"));

        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.ShowsSky = true;
        camera.Transform.Position = new Vector3(0, 5, -11);
        camera.Transform.LookAt(new Vector3(0, 0.5f, 0));
        var sun = new SceneObject("Sun").AddComponent<Sun>();
        sun.Color = new Color(1, 0.96f, 0.88f);
        sun.Transform.EulerAngles = new Vector3(50, 30, 0);

        AddGround();
        var box = DemoMeshes.MakeBox();
        var ball = DemoMeshes.MakeBall(24);
        Add("Gold", ball, new Color(0.95f, 0.7f, 0.25f), new Vector3(-3.4f, 1, 0.5f));
        Add("Red", box, new Color(0.8f, 0.25f, 0.2f), new Vector3(0, 1, 2)).Transform.EulerAngles = new Vector3(0, 30, 0);
        Add("Blue", ball, new Color(0.25f, 0.45f, 0.85f), new Vector3(3.4f, 1, 0.5f));
        Add("Glass", box, new Color(0.5f, 0.9f, 0.75f, 0.45f), new Vector3(1.4f, 1, -2.4f), "Lit/Transparent").Transform.EulerAngles =
            new Vector3(0, -20, 0);
        for (var i = 0; i < 12; i++)
            Add("Far", box, new Color(0.75f, 0.75f, 0.7f), new Vector3((i % 4 - 1.5f) * 9, 1, 14 + i / 4 * 18));

        AddLine();
    }

    private static MeshRenderer Add(string name, Mesh mesh, Color color, Vector3 position, string shader = "Lit")
    {
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = new Material(Shader.Find(shader));
        renderer.SharedMaterial.SetColor("_Color", color);
        renderer.Transform.Position = position;
        return renderer;
    }

    private static void AddGround()
    {
        var tiles = new Texture2D(64, 64) { Wrap = TextureWrap.Repeat, HasMipmaps = true };
        for (var i = 0; i < 64 * 64; i++)
            tiles.Pixels[i] = (i / 32 + i / 64 / 32) % 2 == 0 ? new Color32(124, 158, 96) : new Color32(112, 146, 88);
        tiles.Apply();

        var ground = Add("Ground", DemoMeshes.MakePlane(200, 100), Color.White, Vector3.Zero);
        ground.SharedMaterial!.MainTexture = tiles;
    }

    private static void AddLine()
    {
        var line = new SceneObject("Line").AddComponent<LineRenderer>();
        line.SharedMaterial = new Material(Shader.Find("Line"));
        (line.StartWidth, line.EndWidth) = (0.12f, 0.12f);
        (line.StartColor, line.EndColor) = (new Color(1, 0.9f, 0.3f), new Color(1, 0.3f, 0.2f));
        line.SetPoints([new(-6, 0.1f, -3), new(-3, 0.1f, -2), new(-1, 0.1f, -4), new(3, 0.1f, -4.5f), new(6, 0.1f, -1)]);
    }
}
