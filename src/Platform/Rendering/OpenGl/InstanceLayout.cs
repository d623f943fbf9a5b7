namespace Platform;

/// <summary>
/// How one figure of an instanced draw is stored: the three upper rows of its matrix, then its own values, first the
/// numbers, four of them a slot, then the vectors.
/// </summary>
internal sealed class InstanceLayout
{
    private InstanceLayout(IReadOnlyList<ShaderProperty> properties)
    {
        var values = new List<(ShaderProperty, int)>();
        var place = 0;
        foreach (var property in properties)
        {
            if (property is { IsInstanced: true, Kind: ShaderValueKind.Float })
                values.Add((property, place++));
        }

        foreach (var property in properties)
        {
            if (property is not { IsInstanced: true, Kind: ShaderValueKind.Vector })
                continue;

            place = (place + 3) / 4 * 4;
            values.Add((property, place));
            place += 4;
        }

        Values = [.. values];
        Slots = (place + 3) / 4;
    }

    /// <summary>Each property with the place of its first number behind the matrix.</summary>
    public (ShaderProperty Property, int Place)[] Values { get; }

    /// <summary>Slots of the values.</summary>
    public int Slots { get; }

    /// <summary>Numbers that one figure takes.</summary>
    public int Stride => (VertexInputs.Places.Length + Slots) * 4;

    /// <summary>Whether the card has slots enough.</summary>
    public bool Fits => Slots <= VertexInputs.OwnValues.Length;

    public static InstanceLayout Of(ShaderPass pass) => new(pass.Properties);
}
