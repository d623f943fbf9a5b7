namespace Platform;

/// <summary>Draws the graphic four times more behind itself, moved towards each corner.</summary>
public sealed class Outline : Shadow
{
    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActive())
            return;

        var (x, y) = (EffectDistance.X, EffectDistance.Y);
        AddCopies(vh, [new Vector2(x, y), new Vector2(x, -y), new Vector2(-x, y), new Vector2(-x, -y)]);
    }
}
