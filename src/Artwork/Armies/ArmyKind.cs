namespace Artwork.Armies;

/// <summary>One kind of army.</summary>
/// <param name="Id">By which the scripts name it.</param>
/// <param name="Models">The figures, those of the first model in front.</param>
/// <param name="General">The model of the general who may lead it.</param>
/// <param name="Space">Units between two figures.</param>
internal sealed record ArmyKind(int Id, string Name, ArmyKind.Figures[] Models, int General, float Space = 1.3f)
{
    /// <summary>So many figures of one model.</summary>
    public sealed record Figures(int Model, [property: System.Text.Json.Serialization.JsonPropertyName("figures")] int Count);
}
