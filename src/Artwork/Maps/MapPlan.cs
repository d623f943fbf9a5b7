using System.Text.Json;

namespace Artwork.Maps;

/// <summary>The settings of a generated map.</summary>
/// <param name="Seed">Each seed gives different coasts, rivers and woods.</param>
/// <param name="Sketch">The land from north to south: "~" sea, "." plain, ":" hills, "^" mountains, "A" peaks, "o" lake.</param>
/// <param name="Size">Map squares per side, a multiple of 20.</param>
internal sealed record MapPlan(uint Seed, string[] Sketch, int Size = 1000)
{
    public const string Extension = ".map";

    public static MapPlan Read(string path)
    {
        var plan = ContentJson.Deserialize<MapPlan>(File.ReadAllBytes(path), JsonSerializerOptions.Web);
        if (plan is not { Sketch: [{ Length: > 1 } first, _, ..] sketch } || sketch.Any(row => row.Length != first.Length))
            throw new BuildException(path, "the sketch needs at least two rows of equal length");

        var unknown = string.Concat(sketch.SelectMany(static row => row).Except("~.:^Ao"));
        return unknown.Length == 0
            ? plan
            : throw new BuildException(path, $"the sketch can only contain ~ . : ^ A o, but not \"{unknown}\"");
    }
}
