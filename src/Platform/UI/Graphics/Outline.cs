namespace Platform;

/// <summary>Draws four copies of the graphic behind it, each one offset toward a corner.</summary>
public sealed class Outline : Shadow
{
    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActive())
            return;

        var (x, y) = (EffectDistance.X, EffectDistance.Y);
        AddCopies(mesh, [new Vector2(x, y), new Vector2(x, -y), new Vector2(-x, y), new Vector2(-x, -y)]);
    }
}
