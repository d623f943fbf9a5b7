namespace AppCode.Tests.ui.Texts;

/// <summary>Keeps what a graphic has drawn last.</summary>
internal sealed class MeshReader : MeshEffect
{
    /// <summary>The corners of each letter.</summary>
    public UiVertex[][] Quads { get; private set; } = [];

    public override void ModifyMesh(VertexHelper vh) => Quads = [.. vh.Vertices.ToArray().Chunk(4)];
}
