using System.Text.Json;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Artwork;

/// <summary>Reads colors as "#RRGGBB" or "#RRGGBBAA".</summary>
internal sealed class SKColorConverter : JsonConverter<SKColor>
{
    public override SKColor Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        if (reader.TokenType != JsonTokenType.String || reader.GetString() is not ['#', .. var digits]
            || digits.Length is not (6 or 8) || !digits.All(char.IsAsciiHexDigit))
        {
            throw new JsonException("a color is \"#RRGGBB\" or \"#RRGGBBAA\"");
        }

        var bytes = Convert.FromHexString(digits);
        return new SKColor(bytes[0], bytes[1], bytes[2], bytes.Length == 4 ? bytes[3] : (byte)255);
    }

    public override void Write(Utf8JsonWriter writer, SKColor value, JsonSerializerOptions options) =>
        throw new NotSupportedException("Drawings are only read.");
}
