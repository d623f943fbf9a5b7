namespace AppCode.Tests.mapdata;

/// <summary>Writes a data file value by value, apart from the game's own writers: older files and other tools have the same form.</summary>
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
