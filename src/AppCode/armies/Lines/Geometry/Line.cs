/// <summary>A straight line on the ground: a · x + b · z + c = 0.</summary>
public readonly record struct Line(double a, double b, double c)
{
    public override string ToString() => $"Line:(a = {a}, b = {b}, c = {c})";
}
