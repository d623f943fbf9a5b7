namespace Platform.Tests.Rendering;

public class ScreenDrawingTests
{
    [Fact]
    public void Batches_CoverTheScene_AreCutAndMixWithoutDarkEdges()
    {
        using var game = new PictureGame();
        game.Camera.Background = Color.White;
        var letters = new Texture2D(1, 1, TextureFormat.Alpha8);
        letters.SetPixels([new(9, 9, 9, 128)]);
        letters.Apply();
        var dot = new Texture2D(2, 1);
        dot.SetPixels([new(255, 255, 255), default]);
        dot.Apply();
        game.Engine.Graphics.ScreenBatches = () =>
        [
            MakeBatch(new Rect(0, 0, 32, 32), new Color(1, 0, 0), null, new Rect(0, 0, 16, 64)),
            MakeBatch(new Rect(0, 40, 20, 20), Color.Black, letters, null),
            MakeBatch(new Rect(32, 0, 32, 32), Color.White, dot, null),
        ];

        var picture = game.Draw();

        picture.Shows(15, 31, new(255, 0, 0));
        picture.Shows(16, 31, new(255, 255, 255));
        picture.Shows(15, 32, new(255, 255, 255));
        picture.Shows(10, 50, new(127, 127, 127));
        for (var x = 32; x < 64; x++)
            picture.Shows(x, 16, new(255, 255, 255));
    }

    private static CanvasBatch MakeBatch(Rect place, Color color, Texture? texture, Rect? clip)
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(place.x, place.y, 0), new(place.x, place.YMax, 0), new(place.XMax, place.YMax, 0), new(place.XMax, place.y, 0)]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetColors([color.ToVector4(), color.ToVector4(), color.ToVector4(), color.ToVector4()]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return new CanvasBatch { Mesh = mesh, FirstIndex = 0, IndexCount = 6, Texture = texture, Clip = clip };
    }
}
