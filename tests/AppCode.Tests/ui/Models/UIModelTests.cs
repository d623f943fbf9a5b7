namespace AppCode.Tests.ui.Models;

public sealed class UIModelTests : RenderTest
{
    [Theory]
    [InlineData(RenderTextureFormat.Argb32)]
    [InlineData(RenderTextureFormat.Default)]
    public void SetRawImage_ShowsModelWithoutBackground(RenderTextureFormat format)
    {
        var model = new UIModel(3, new SceneObject("models"), 0, 0, 64, 64, (int)format);
        var camera = model.GetCamera()!.Transform;
        var renderer = new SceneObject("thing") { Layer = model.GetCamera()!.SceneObject.Layer }.AddComponent<MeshRenderer>();
        renderer.Transform.SetParent(model.GetUIModelRoot().Transform);
        renderer.Transform.Position = camera.Position + camera.Forward * 5;
        renderer.Transform.Rotation = camera.Rotation;
        renderer.Mesh = MakeSquare();
        renderer.Material = new Material(Shader.Find("Unlit"));
        renderer.Material.SetColor("_Color", new Color(1, 0, 0));

        Add<Image>(Root, 0, 0, Width, Height).Color = new Color(0, 0, 1);
        model.SetRawImage(Add<RawImage>(Root, 0, 0, 64, 64));
        var image = Draw();
        Assert.Equal(new Color(1, 0, 0), image.GetPixel(Width / 2, Height / 2));
        Assert.Equal(new Color(0, 0, 1), image.GetPixel(Width / 2 - 28, Height / 2));

        // From a distance, the model is only a dot. The background color is only visible if the texture has an alpha channel.
        var position = camera.LocalPosition;
        model.SetSizeAndPosition(100, position.X, position.Y, position.Z);
        model.SetBgColor(0, 1, 0);
        var hasAlpha = format == RenderTextureFormat.Argb32;
        Assert.Equal(new Color(0, hasAlpha ? 1 : 0, hasAlpha ? 0 : 1), Draw().GetPixel(Width / 2 - 10, Height / 2));
        model.ResetSizeAndPosition();
        Assert.Equal((position, 1.5f), (camera.LocalPosition, model.GetCamera()!.OrthographicSize));
        model.HideModel();
        Assert.False(model.IsActive());

        model.Destroy();
        _game.RunFrames();
        Assert.False(model.IsActive());
    }

    private static Mesh MakeSquare()
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
