namespace GameEngine.GameData;

/// <summary>Reads and writes optional curves in binary data files.</summary>
internal static class CurveExtensions
{
    private const int KeyByteCount = 16;

    public static Curve? ReadCurve(this DataReader reader) => reader.ReadBoolean()
        ? new Curve([.. reader.ReadList(
            KeyByteCount, static from => new CurveKey(from.ReadSingle(), from.ReadSingle(), from.ReadSingle(), from.ReadSingle()))])
        : null;

    public static void WriteCurve(this BinaryWriter writer, Curve? curve)
    {
        writer.Write(curve != null);
        if (curve == null)
            return;

        writer.Write(curve.KeyCount);
        foreach (var key in curve.Keys)
        {
            writer.Write(key.time);
            writer.Write(key.value);
            writer.Write(key.inTangent);
            writer.Write(key.outTangent);
        }
    }
}
