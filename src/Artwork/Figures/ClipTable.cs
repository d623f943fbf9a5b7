using System.Text.Json;
using System.Text.Json.Serialization;

namespace Artwork;

/// <summary>The game's table of animated models and their baked clips. A ".clips" file lists the rows.</summary>
internal static class ClipTable
{
    public const string Extension = ".clips";

    private const string Signature = "SLGANI_DATA";
    private const int Version = 1;

    private static readonly JsonSerializerOptions s_jsonOptions = new(JsonSerializerOptions.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectRequiredConstructorParameters = true,
    };

    public static IEnumerable<string> GetFigurePaths(string path) => Read(path).Select(row => GetFigurePath(path, row)).OfType<string>();

    public static byte[] Write(string path)
    {
        var rows = Read(path);
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Signature);
        writer.Write(Version);
        writer.Write(rows.Length);
        foreach (var row in rows)
            Write(writer, row, GetFigurePath(path, row) is { } figure ? VertexAnimationBaker.Bake(Figure.Read(figure)).Clips : []);
        return stream.ToArray();
    }

    private static void Write(BinaryWriter writer, ClipTableRow row, IReadOnlyList<BakedClip> clips)
    {
        writer.Write(row.Model);
        writer.Write(row.Textures ?? Palette.ArmyCount);
        writer.Write(row.Meshes);
        writer.Write(row.TurnsBone);
        writer.Write(false);
        writer.Write(row.Shadow);
        Write(writer, Vector3.Zero);
        Write(writer, new Vector3(row.ShadowScale));
        Write(writer, Vector3.Zero);
        writer.Write(clips.Count);
        foreach (var clip in clips)
        {
            writer.Write(clip.Name);
            writer.Write(clip.FrameCount);
            writer.Write(clip.FirstFrame);
            Write(writer, clip.MinPosition);
            Write(writer, clip.PositionStep);
            writer.Write(clip.WrapMode == ClipWrapMode.Loop);
            writer.Write(clip.WrapMode == ClipWrapMode.Hold);
            writer.Write(clip.FramesPerSecond);
        }
    }

    private static void Write(BinaryWriter writer, Vector3 value)
    {
        writer.Write(value.X);
        writer.Write(value.Y);
        writer.Write(value.Z);
    }

    private static ClipTableRow[] Read(string path)
    {
        try
        {
            return ContentJson.Deserialize<ClipTableRow[]>(File.ReadAllBytes(path), s_jsonOptions);
        }
        catch (JsonException error)
        {
            throw new BuildException(path, error.Message);
        }
    }

    private static string? GetFigurePath(string tablePath, ClipTableRow row)
    {
        if (row.Figure == null)
            return null;

        var figure = Path.Combine(Path.GetDirectoryName(tablePath)!, row.Figure);
        return File.Exists(figure) ? figure : throw new BuildException(tablePath, $"there is no {figure}");
    }
}

/// <summary>An animated model, such as { "model": 10001, "figure": "../10001.figure", "shadow": "Yingzi_01" }.</summary>
/// <param name="Figure">The path of the figure whose clips are baked, relative to the table. Null for bosses.</param>
/// <param name="Textures">The number of texture variants. The default is one per army.</param>
/// <param name="Meshes">The highest mesh id plus one.</param>
/// <param name="TurnsBone">Whether a boss rotates a bone instead of the whole object.</param>
internal sealed record ClipTableRow(
    int Model, string? Figure = null, int? Textures = null, int Meshes = 1, bool TurnsBone = false, string Shadow = "", float ShadowScale = 1);
