/*
 * Converts the text of an .obj file to a mesh. Decode splits the bytes into lines and feeds them
 * in order to one ObjParser, which collects points and texture coordinates and turns faces into
 * vertices and triangles. Order matters, because faces refer to elements by index. The mesh itself
 * is created only when the asset is built, from the lists that the parser has filled by then.
 */
using System.Globalization;
using System.Text;

namespace Platform;

/// <summary>
/// An .obj file, of which only positions, their colors, texture coordinates and
/// faces are read. Its space is right-handed, and its faces are counter-clockwise.
/// </summary>
internal static class MeshFormat
{
    /// <summary>
    /// Contains \r because Decode splits only at \n, so lines that end in \r\n still carry it.
    /// </summary>
    private static ReadOnlySpan<byte> Whitespace => " \t\r\f\v"u8;

    public static DecodedAsset Decode(AssetSource source)
    {
        var reader = new ObjParser();
        ReadOnlySpan<byte> text = source.Bytes;
        var lineNumber = 0;
        foreach (var range in text.Split((byte)'\n'))
        {
            lineNumber++;
            var line = text[range];
            try
            {
                // A face that names a point not read yet makes the list throw an
                // ArgumentOutOfRangeException. That is an ArgumentException, so the filter catches
                // it, too, and the error names the line.
                reader.ParseLine(line);
            }
            catch (Exception error) when (error is FormatException or ArgumentException or OverflowException)
            {
                throw new ContentException($"line {lineNumber}", $"\"{Encoding.UTF8.GetString(line).Trim()}\" is invalid");
            }
        }

        return new DecodedAsset(_ => reader.ToMesh());
    }

    private sealed class ObjParser
    {
        private readonly List<(Vector3 Position, Vector4 Color)> _points = [];
        private readonly List<Vector2> _uvs = [];
        /// <summary>
        /// Maps each pair of point and texture coordinate to its vertex, so corners with the same
        /// pair share one. A point used with two different coordinates becomes two vertices. The uv
        /// is -1 for a corner without one.
        /// </summary>
        private readonly Dictionary<(int Point, int Uv), int> _vertexIndices = [];
        private readonly List<Vector3> _vertices = [];
        private readonly List<Vector4> _vertexColors = [];
        private readonly List<Vector2> _vertexUvs = [];
        private readonly List<int> _triangles = [];

        /// <summary>Parses a line without creating strings, since the file of a city would need hundreds of thousands.</summary>
        public void ParseLine(ReadOnlySpan<byte> line)
        {
            // An empty line gives an empty word, which matches no case and is skipped, just like
            // comments and normals.
            TryTakeWord(ref line, out var kind);
            if (kind.SequenceEqual("v"u8))
                ParsePoint(line);
            else if (kind.SequenceEqual("vt"u8))
                _uvs.Add(new Vector2(TakeNumber(ref line), TakeNumber(ref line)));
            else if (kind.SequenceEqual("f"u8))
                ParseFace(line);
        }

        public Mesh ToMesh()
        {
            var mesh = new Mesh();
            mesh.SetVertices([.. _vertices]);
            mesh.SetColors([.. _vertexColors]);
            if (_uvs.Count > 0)
                mesh.SetUvs(0, [.. _vertexUvs]);
            mesh.SetTriangles([.. _triangles]);
            // Normals in the file are ignored, so they are computed here, once vertices and
            // triangles are set.
            mesh.ComputeNormals();
            mesh.CanReleaseCpuCopy = true;
            return mesh;
        }

        private void ParsePoint(ReadOnlySpan<byte> line)
        {
            var count = 0;
            Span<float> values = stackalloc float[6];
            while (TryTakeWord(ref line, out var word))
            {
                var value = float.Parse(word, CultureInfo.InvariantCulture);
                // Numbers after the sixth must still be valid but are dropped. A color needs all
                // three of its values: with four or five numbers, the point stays white.
                if (count < values.Length)
                    values[count++] = value;
            }

            if (count < 3)
                throw new FormatException();

            // Negating z makes the space left-handed.
            _points.Add((new Vector3(values[0], values[1], -values[2]), count < 6 ? Vector4.One : new Vector4(values[3], values[4], values[5], 1)));
        }

        private void ParseFace(ReadOnlySpan<byte> line)
        {
            // Splits a polygon into a fan around its first corner. Corners a, b, c, d give the
            // triangles (a, c, b) and (a, d, c). Swapping the last two corners reverses the
            // winding, which negating z in ParsePoint requires. Faces with fewer than three
            // corners add no triangle.
            var (first, last) = (0, 0);
            for (var i = 0; TryTakeWord(ref line, out var word); i++)
            {
                var vertex = GetOrAddVertex(word);
                if (i == 0)
                    first = vertex;
                else if (i > 1)
                    _triangles.AddRange([first, vertex, last]);
                last = vertex;
            }
        }

        private int GetOrAddVertex(ReadOnlySpan<byte> text)
        {
            var point = ParseIndex(TakeUntilSlash(ref text), _points.Count);
            var uvText = TakeUntilSlash(ref text);
            var uv = uvText.IsEmpty ? -1 : ParseIndex(uvText, _uvs.Count);
            if (_vertexIndices.TryGetValue((point, uv), out var index))
                return index;

            _vertexIndices[(point, uv)] = index = _vertices.Count;
            _vertices.Add(_points[point].Position);
            _vertexColors.Add(_points[point].Color);
            // Adds a zero for a corner without a uv, to keep this list as long as the vertices.
            _vertexUvs.Add(uv < 0 ? default : _uvs[uv]);
            return index;
        }

        /// <summary>
        /// Converts an index in the file to a list index. In the file, indices start at 1, and negative ones count back from the latest
        /// element.
        /// </summary>
        private static int ParseIndex(ReadOnlySpan<byte> text, int elementCount)
        {
            // With 8 elements read so far, "1" gives 0, "8" gives 7 and "-1" also gives 7.
            var index = int.Parse(text, CultureInfo.InvariantCulture);
            return index < 0 ? elementCount + index : index - 1;
        }

        private static float TakeNumber(ref ReadOnlySpan<byte> line)
        {
            TryTakeWord(ref line, out var word);
            return float.Parse(word, CultureInfo.InvariantCulture);
        }

        private static bool TryTakeWord(ref ReadOnlySpan<byte> line, out ReadOnlySpan<byte> word)
        {
            // Advances the line past the word, so repeated calls walk through it. At the end, the
            // word is empty and the result false.
            line = line.TrimStart(Whitespace);
            var length = line.IndexOfAny(Whitespace);
            word = length < 0 ? line : line[..length];
            line = line[word.Length..];
            return !word.IsEmpty;
        }

        /// <summary>Removes the text up to the next slash from the input and returns it without the slash.</summary>
        private static ReadOnlySpan<byte> TakeUntilSlash(ref ReadOnlySpan<byte> text)
        {
            // "3/7/2" gives "3", then "7", and the normal's index remains unread. In "3//2" the
            // second part is empty, as it is for a plain "3".
            var length = text.IndexOf((byte)'/');
            var part = length < 0 ? text : text[..length];
            text = length < 0 ? default : text[(length + 1)..];
            return part;
        }
    }
}
