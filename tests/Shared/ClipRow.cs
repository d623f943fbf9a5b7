namespace TestTools;

/// <summary>A clip in the content builder's table of figure animations.</summary>
/// <param name="Stays">Whether the figure stays in the last pose.</param>
public sealed record ClipRow(string Name, int Frames, int FirstFrame, Vector3 Start, Vector3 Step, bool Loops, bool Stays, int FramesPerSecond)
{
    /// <summary>Reads the clips of one model.</summary>
    public static Dictionary<string, ClipRow> Read(byte[] table, int modelId)
    {
        var reader = new BinaryReader(new MemoryStream(table));
        _ = (reader.ReadString(), reader.ReadInt32());
        for (var modelsLeft = reader.ReadInt32(); modelsLeft > 0; modelsLeft--)
        {
            var model = reader.ReadInt32();
            _ = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadString());
            _ = (ReadVector(reader), ReadVector(reader), ReadVector(reader));
            var clips = new Dictionary<string, ClipRow>();
            for (var clipsLeft = reader.ReadInt32(); clipsLeft > 0; clipsLeft--)
            {
                var clip = ReadClip(reader);
                clips.Add(clip.Name, clip);
            }

            if (model == modelId)
                return clips;
        }

        return [];
    }

    private static ClipRow ReadClip(BinaryReader reader) => new(
        reader.ReadString(), reader.ReadInt32(), reader.ReadInt32(), ReadVector(reader), ReadVector(reader),
        reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadInt32());

    private static Vector3 ReadVector(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
