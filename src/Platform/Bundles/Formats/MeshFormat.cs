using System.Globalization;
using System.Text;

namespace Platform;

/// <summary>
/// Wavefront .obj text: positions with or without a colour, texture coordinates, and faces, whose corners go
/// counter-clockwise in that format's right-handed space.
/// </summary>
internal static class MeshFormat
{
    public static AssetDraft Decode(AssetSource source)
    {
        var reader = new Reader();
        var number = 0;
        foreach (var line in Encoding.UTF8.GetString(source.Bytes).EnumerateLines())
        {
            number++;
            try
            {
                reader.Read(line);
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new ContentException($"line {number}", $"\"{line}\" is wrong");
            }
        }

        return new AssetDraft(_ => reader.ToMesh());
    }

    private sealed class Reader
    {
        private readonly List<(Vector3 Place, Vector4 Color)> _points = [];
        private readonly List<Vector2> _uvs = [];
        private readonly Dictionary<(int Point, int Uv), int> _corners = [];
        private readonly List<Vector3> _vertices = [];
        private readonly List<Vector4> _vertexColors = [];
        private readonly List<Vector2> _vertexUvs = [];
        private readonly List<int> _triangles = [];

        public void Read(ReadOnlySpan<char> line)
        {
            var words = line.ToString().Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            switch (words)
            {
                case ["v", ..]:
                    // The mirrored z turns the space left-handed.
                    var values = Array.ConvertAll(words[1..], Number);
                    var color = values.Length >= 6 ? new Vector4(values[3], values[4], values[5], 1) : Vector4.One;
                    _points.Add((new Vector3(values[0], values[1], -values[2]), color));
                    break;
                case ["vt", var u, var v, ..]:
                    _uvs.Add(new Vector2(Number(u), Number(v)));
                    break;
                case ["f", ..]:
                    var corners = Array.ConvertAll(words[1..], Corner);
                    for (var i = 2; i < corners.Length; i++)
                        _triangles.AddRange([corners[0], corners[i], corners[i - 1]]);
                    break;
            }
        }

        public Mesh ToMesh()
        {
            var mesh = new Mesh();
            mesh.SetVertices([.. _vertices]);
            mesh.SetColors([.. _vertexColors]);
            if (_uvs.Count > 0)
                mesh.SetUvs(0, [.. _vertexUvs]);
            mesh.SetTriangles([.. _triangles]);
            mesh.ComputeNormals();
            return mesh;
        }

        private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

        private int Corner(string text)
        {
            var parts = text.Split('/');
            var point = Index(parts[0], _points.Count);
            var uv = parts.Length > 1 && parts[1].Length > 0 ? Index(parts[1], _uvs.Count) : -1;
            if (_corners.TryGetValue((point, uv), out var index))
                return index;

            _corners[(point, uv)] = index = _vertices.Count;
            _vertices.Add(_points[point].Place);
            _vertexColors.Add(_points[point].Color);
            _vertexUvs.Add(uv < 0 ? default : _uvs[uv]);
            return index;
        }

        /// <summary>Files count from 1, and backwards from the last with negative numbers.</summary>
        private static int Index(string text, int count)
        {
            var index = int.Parse(text, CultureInfo.InvariantCulture);
            return index < 0 ? count + index : index - 1;
        }
    }
}
