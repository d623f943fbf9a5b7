namespace AppCode.Tests.ui.Texts;

/// <summary>Stores the latest mesh of a graphic.</summary>
internal sealed class MeshReader : MeshEffect
{
    /// <summary>Four vertices per quad, such as a character of a text.</summary>
    public UIVertex[][] Quads { get; private set; } = [];

    public override void ModifyMesh(UIMeshBuilder vh) => Quads = [.. vh.Vertices.ToArray().Chunk(4)];
}
