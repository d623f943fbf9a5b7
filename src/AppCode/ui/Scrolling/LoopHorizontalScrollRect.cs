/// <summary>A virtualized list that scrolls horizontally.</summary>
[LuaVisible]
public sealed class LoopHorizontalScrollRect : LoopScrollRect
{
    private protected override int Axis => 0;

    private protected override float GetDimension(Vector2 vector) => -vector.X;

    private protected override Vector2 GetVector(float dimension) => new(-dimension, 0);
}
