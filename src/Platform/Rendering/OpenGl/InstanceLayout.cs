namespace Platform;

/// <summary>
/// Layout of one instance's data: the first three rows of its matrix, then
/// its properties. Floats come first, four per slot, followed by the vectors.
/// </summary>
internal sealed class InstanceLayout
{
    private InstanceLayout(IReadOnlyList<ShaderProperty> properties)
    {
        var values = new List<(ShaderProperty, int)>();
        var index = 0;
        foreach (var property in properties)
        {
            if (property is { IsInstanced: true, Kind: ShaderValueKind.Float })
                values.Add((property, index++));
        }

        foreach (var property in properties)
        {
            if (property is not { IsInstanced: true, Kind: ShaderValueKind.Vector })
                continue;

            index = (index + 3) / 4 * 4;
            values.Add((property, index));
            index += 4;
        }

        Properties = [.. values];
        PropertySlotCount = (index + 3) / 4;
    }

    /// <summary>Each property, with the index of its first float after the matrix.</summary>
    public (ShaderProperty Property, int Index)[] Properties { get; }

    /// <summary>Number of vertex attributes for the properties.</summary>
    public int PropertySlotCount { get; }

    public int FloatsPerInstance => (VertexAttributes.InstanceMatrix.Length + PropertySlotCount) * 4;

    /// <summary>Whether there are enough vertex attributes.</summary>
    public bool IsSupported => PropertySlotCount <= VertexAttributes.InstanceProperties.Length;

    public static InstanceLayout Create(ShaderPass pass) => new(pass.Properties);
}
