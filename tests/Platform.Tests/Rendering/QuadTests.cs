namespace Platform.Tests.Rendering;

public sealed class QuadTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<LineRenderer> _lines = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AdjacentLinesWithSameMaterial_AreMergedIntoOneDraw()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        var dust = new Material(Shader.Find("Line"));
        var fire = new Material(Shader.Find("Line"));
        AddLine(dust, 10);
        AddLine(fire, 20);
        AddLine(dust, 30);
        AddLine(dust, 40);
        var queue = new DrawQueue(new SceneEnvironment());

        queue.Begin(camera);
        foreach (var line in _lines)
            line.CollectDraws(camera, queue);
        queue.Finish();

        var draws = Enumerable.Range(0, queue.Count).Select(i => queue[i]).Where(item => item.IndexCount > 0).ToArray();
        Assert.Equal([(dust, 0, 12), (fire, 12, 6), (dust, 18, 6)], draws.Select(item => (item.Material, item.FirstIndex, item.IndexCount)));
        Assert.Equal(40, draws[0].Mesh.Vertices[0].Z);
    }

    [Fact]
    public void TiledTexture_KeepsAspectRatio_OnTaperedLine()
    {
        var line = new SceneObject("line").AddComponent<LineRenderer>();
        line.SetPoints([Vector3.Zero, new(5, 0, 0), new(10, 0, 0)]);
        (line.StartWidth, line.EndWidth, line.TextureMode) = (1, 4, LineTextureMode.Tile);
        var quads = new QuadMesh();

        line.Write(quads, new SceneObject("camera").AddComponent<Camera>());
        quads.UpdateMesh();

        // The average width is 1.75 in the first half and 3.25 in the second.
        Assert.Equal(5 / 1.75f + 5 / 3.25f, quads.Mesh.GetUvs(0)[4].X, 4);
    }

    [Fact]
    public void CopiedLine_KeepsItsPoints()
    {
        AddLine(new Material(Shader.Find("Line")), 10);
        var copy = _lines[0].SceneObject.Instantiate().GetComponent<LineRenderer>()!;
        _lines[0].SetPoint(0, Vector3.Zero);

        Assert.Equal([new(-1, 0, 10), new(1, 0, 10)], copy.Points.ToArray());
    }

    [Fact]
    public void TiledTexture_InAScaledObject_IsNotStretched()
    {
        var line = new SceneObject("line").AddComponent<LineRenderer>();
        line.Transform.LocalScale = new Vector3(4, 1, 1);
        line.SetPoints([Vector3.Zero, new(5, 0, 0)]);
        (line.UsesWorldSpace, line.TextureMode) = (false, LineTextureMode.Tile);
        var quads = new QuadMesh();

        line.Write(quads, new SceneObject("camera").AddComponent<Camera>());
        quads.UpdateMesh();

        Assert.Equal(20, quads.Mesh.GetUvs(0)[2].X, 4);
    }

    private void AddLine(Material material, float z)
    {
        var line = new SceneObject("line").AddComponent<LineRenderer>();
        line.SetPoints([new(-1, 0, z), new(1, 0, z)]);
        line.SharedMaterial = material;
        _lines.Add(line);
    }
}
