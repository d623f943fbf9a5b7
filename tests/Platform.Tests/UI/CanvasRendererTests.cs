namespace Platform.Tests.UI;

public sealed class CanvasRendererTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void SetMesh_WithParts_DrawsEachWithItsMaterial()
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(0, 0, 0), new(0, 10, 0), new(10, 10, 0), new(20, 0, 0), new(20, 10, 0), new(30, 10, 0)]);
        mesh.SetParts([0, 1, 2], [3, 4, 5]);
        var (first, second) = (new Material((Shader?)null), new Material((Shader?)null));
        var renderer = _screen.Add<CanvasRenderer>("r", _screen.Root);

        renderer.MaterialCount = 2;
        renderer.SetMaterial(first, 0);
        renderer.SetMaterial(second, 1);
        renderer.SetMesh(mesh);
        _screen.Game.Frames();

        var batches = _screen.Batches;
        Assert.Equal([first, second], batches.Select(batch => batch.Material));
        Assert.Equal([3, 3], batches.Select(batch => batch.IndexCount));
        Assert.Equal(new Vector3(70, 50, 0), batches[1].Mesh.Vertices[batches[1].Mesh.Triangles[batches[1].FirstIndex]]);
    }
}
