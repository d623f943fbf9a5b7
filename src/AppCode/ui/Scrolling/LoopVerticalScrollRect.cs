/// <summary>A virtualized list that scrolls vertically.</summary>
[LuaVisible]
public sealed class LoopVerticalScrollRect : LoopScrollRect
{
    private protected override int Axis => 1;

    private protected override float GetDimension(Vector2 vector) => vector.Y;

    private protected override Vector2 GetVector(float dimension) => new(0, dimension);
}
