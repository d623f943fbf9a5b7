namespace AppCode.Tests.ui.Texts;

/// <summary>Stores the latest mesh of a graphic.</summary>
internal sealed class MeshReader : MeshEffect
{
    /// <summary>The vertices of each letter.</summary>
    public UiVertex[][] Quads { get; private set; } = [];

    public override void ModifyMesh(VertexHelper vh) => Quads = [.. vh.Vertices.ToArray().Chunk(4)];
}
