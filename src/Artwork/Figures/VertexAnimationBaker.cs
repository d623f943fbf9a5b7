using SkiaSharp;

namespace Artwork;

/// <summary>Bakes the clips of a figure into a vertex animation texture so that the GPU can animate thousands of figures.</summary>
/// <remarks>
/// One row per frame, from the bottom up. Two texels per vertex: the high bytes of its position and half of its normal, then the low
/// bytes and the other half.
/// </remarks>
internal static class VertexAnimationBaker
{
    /// <summary>The game assumes this rate when it calculates a playback speed from a duration.</summary>
    private const int FramesPerSecond = 24;

    private const float PositionStepCount = ushort.MaxValue;

    public static (byte[] Png, IReadOnlyList<BakedClip> Clips) Bake(Figure figure)
    {
        var clips = new List<BakedClip>();
        var rows = new List<SKColor[]>();
        foreach (var clip in figure.Clips)
        {
            var frames = GetFramePositions(clip, figure);
            var positions = frames.SelectMany(static frame => frame).ToArray();
            var low = positions.Aggregate(Vector3.Min);
            var step = Vector3.Max(positions.Aggregate(Vector3.Max) - low, new Vector3(0.001f)) / PositionStepCount;
            clips.Add(new BakedClip(clip.Name, frames.Length, FramesPerSecond, rows.Count, low, step, clip.WrapMode));
            rows.AddRange(frames.Select(frame => EncodeFrame(frame, figure.Body.GetNormals(frame), low, step)));
        }

        using var bitmap = new SKBitmap(new SKImageInfo(rows[0].Length, rows.Count, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        bitmap.Pixels = [.. Enumerable.Reverse(rows).SelectMany(static row => row)];
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return (png.ToArray(), clips);
    }

    /// <summary>The vertex positions in each frame. Looping clips leave out the last pose, which is the same as the first.</summary>
    private static Vector3[][] GetFramePositions(FigureClip clip, Figure figure)
    {
        var count = Math.Max((int)MathF.Round(clip.Seconds * FramesPerSecond), 1);
        var last = clip.WrapMode == ClipWrapMode.Loop ? count : Math.Max(count - 1, 1);
        return [.. Enumerable.Range(0, count)
            .Select(frame => figure.Body.GetVertexPositions(figure.SamplePose(clip, frame / (float)last), figure.Bones))];
    }

    private static SKColor[] EncodeFrame(Vector3[] positions, Vector3[] normals, Vector3 minPosition, Vector3 stepSize)
    {
        var row = new SKColor[positions.Length * 2];
        for (var i = 0; i < positions.Length; i++)
        {
            var position = (positions[i] - minPosition) / stepSize + new Vector3(0.5f);
            var (x, y, z) = ((ushort)Math.Min(position.X, PositionStepCount),
                (ushort)Math.Min(position.Y, PositionStepCount), (ushort)Math.Min(position.Z, PositionStepCount));
            var (across, along) = EncodeNormal(normals[i]);
            row[i * 2] = new SKColor((byte)(x >> 8), (byte)(y >> 8), (byte)(z >> 8), across);
            row[i * 2 + 1] = new SKColor((byte)x, (byte)y, (byte)z, along);
        }

        return row;
    }

    /// <summary>Encodes a normal as two bytes from 1 to 255, by octahedral projection.</summary>
    private static (byte Across, byte Along) EncodeNormal(Vector3 normal)
    {
        var (x, z) = (normal.X, normal.Z);
        var sum = MathF.Abs(x) + MathF.Abs(normal.Y) + MathF.Abs(z);
        (x, z) = (x / sum, z / sum);
        if (normal.Y < 0)
            (x, z) = ((1 - MathF.Abs(z)) * (x < 0 ? -1 : 1), (1 - MathF.Abs(x)) * (z < 0 ? -1 : 1));
        return ((byte)MathF.Round(128 + x * 127), (byte)MathF.Round(128 + z * 127));
    }
}

/// <summary>A clip in the vertex animation texture of a figure. The game's table of clips stores the same values.</summary>
/// <param name="FirstFrame">The first row of the clip in the texture.</param>
/// <param name="MinPosition">The minimum of all vertex positions.</param>
/// <param name="PositionStep">The size of one of the 65,535 steps between the minimum and the maximum.</param>
internal sealed record BakedClip(
    string Name, int FrameCount, int FramesPerSecond, int FirstFrame, Vector3 MinPosition, Vector3 PositionStep, ClipWrapMode WrapMode);
