namespace AppCode.Tests.mapdata;

/// <summary>Writes a data file value by value, without the game's writers.</summary>
/// <remarks>This checks that the format stays compatible with older files and other tools.</remarks>
internal static class FileBytes
{
    public static byte[] Of(params ReadOnlySpan<object> values)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        foreach (var value in values)
        {
            switch (value)
            {
                case string text:
                    writer.Write(text);
                    break;
                case byte[] bytes:
                    writer.Write(bytes);
                    break;
                case byte number:
                    writer.Write(number);
                    break;
                case short number:
                    writer.Write(number);
                    break;
                case int number:
                    writer.Write(number);
                    break;
                case float number:
                    writer.Write(number);
                    break;
                default:
                    writer.Write((bool)value);
                    break;
            }
        }

        return stream.ToArray();
    }
}
