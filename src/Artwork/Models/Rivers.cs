using System.Globalization;
using Artwork.Maps;
using GameEngine.SceneNS;

namespace Artwork;

/// <summary>
/// Squares of water, single or in rows, for rivers that are map objects. The name of an object has a two-digit number for each square:
/// the corners that water covers, as bits.
/// </summary>
/// <remarks>They are drawn like the ground, whose shader reads the texture index from the vertex height.</remarks>
internal sealed class Rivers : Model
{
    protected override string Material => "scene/GridScene/shader:River";

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        foreach (var shape in Enumerable.Range(1, GroundMap.AllCorners).Concat(GridSceneDefine.MultiSquareRiverIds))
        {
            var mesh = new MeshBuilder(shape);
            var code = shape.ToString(CultureInfo.InvariantCulture);
            if (code.Length % 2 == 1)
                code = "0" + code;
            for (var i = 0; i < code.Length; i += 2)
                AddSquare(mesh, i / 2, int.Parse(code.AsSpan(i, 2), CultureInfo.InvariantCulture));
            yield return ($"{shape}_0", mesh);
        }
    }

    /// <summary>Adds a square with texture coordinates from 0 to 1.</summary>
    private static void AddSquare(MeshBuilder mesh, int column, int waterCorners)
    {
        var height = ((int)Ground.Water * GroundMap.TilesPerGroundType + waterCorners) / 255f;
        Span<MeshBuilder.Vertex> square = new MeshBuilder.Vertex[4];
        for (var i = 0; i < square.Length; i++)
        {
            var (x, z) = (i % 2, i / 2);
            square[i] = new MeshBuilder.Vertex(new Vector3((column + x - 0.5f) * 4, height, (z - 0.5f) * 4), Vector3.One, x, z);
        }

        mesh.AddUpwardTriangle(square[0], square[2], square[3]);
        mesh.AddUpwardTriangle(square[0], square[3], square[1]);
    }
}
