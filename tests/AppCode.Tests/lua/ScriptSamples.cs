using LuaInterface;

[assembly: LuaPlatformClass(typeof(ScriptSamples.Asker))]

namespace ScriptSamples;

/// <summary>Has one member of each kind that scripts can use.</summary>
[LuaVisible]
public class Animal(string name)
{
    public const int Legs = 4;

    public static int Count;

    public readonly int Id = 7;
    public double Weight = 1.5;

    public Animal() : this("nobody")
    {
    }

    public event Action<int>? Called;

    public string Name { get; set; } = name;

    public Vector3 Position { get; set; }

    public Action? Done { get; set; }

    [LuaVisible(false)]
    public int Hidden => 1;

    public char this[int index]
    {
        get => Name[index];
        set => Name = Name.Remove(index, 1).Insert(index, value.ToString());
    }

    public virtual string Speak() => "...";

    public static int Add(int a, int b = 10) => a + b;

    public static string Pick(int value) => "one number";

    public static string Pick(string text) => "text";

    public static string Pick(Animal animal) => "animal";

    public static string Pick(Vector3 position) => "vector";

    public static string Pick(int first, int second) => "two numbers";

    public static double Half(int value) => value / 2;

    public static double Half(double value) => value / 2;

    public static string PickItems(List<Animal> animals) => "animals";

    public static string PickItems(List<string> texts) => "texts";

    public static bool Split(double value, out int whole, out double fraction)
    {
        whole = (int)value;
        fraction = value - whole;
        return fraction != 0;
    }

    public static void Twice(ref int value) => value *= 2;

    public static int Sum(string start, params int[] values) => start.Length + values.Sum();

    public static LuaByteBuffer Reverse(LuaByteBuffer bytes) => new([.. bytes.Span.ToArray().Reverse()]);

    public static long Next(long value) => value + 1;

    public static long Next(Animal animal) => animal.Id;

    public static object? Same(object? value) => value;

    public static Vector3[] Double(Vector3[] vectors) => [.. vectors.Select(vector => vector * 2)];

    public static Dictionary<string, int> Lengths(List<string> texts) => texts.ToDictionary(text => text, text => text.Length);

    public static int Ask(Judge? judge) => judge?.Invoke(3, "three") ?? -1;

    public static void Fail(string text) => throw new InvalidOperationException(text);

    public static Type? TypeOf(Type? type) => type;

    public void Call(int value) => Called?.Invoke(value);

    public override string ToString() => $"Animal {Name}";

    [LuaVisible]
    public delegate int Judge(int value, string text);
}

/// <summary>Not registered for scripts, which see its members on the derived types.</summary>
public abstract class Plant
{
    public abstract int Height { get; }

    public abstract string Grow();
}

[LuaVisible]
public sealed class Oak : Plant
{
    public override int Height => 30;

    public HashSet<int>? Rings { get; set; }

    public HashSet<Square>? Roots { get; set; }

    public int[]? Leaves { get; set; }

    public List<string>? Birds { get; set; }

    public Dictionary<double, List<int>>? Nuts { get; set; }

    public override string Grow() => "slowly";

    public string Describe() => string.Join(
        ' ', Rings!.Order().Sum(ring => ring), Roots!.Single(), Leaves!.Length, Birds![1], Nuts![7.5][0]);
}

[LuaVisible]
public class Dog : Animal
{
    public Tone Voice { get; set; } = Tone.Loud;

    public override string Speak() => "woof";
}

/// <summary>Not registered for scripts, which see it as a <see cref="Dog"/>.</summary>
public sealed class Puppy : Dog;

/// <summary>Scripts can read it, but not create it.</summary>
[LuaVisible]
public sealed class Label
{
    public required string Text { get; init; }
}

[LuaVisible]
public sealed class Box<T>
{
    public T? Content { get; set; }
}

[LuaVisible]
public enum Tone
{
    Soft = 1,
    Loud = 5,
}

/// <summary>Runs a script when a property is read. Types for scripts should not do that.</summary>
public sealed class Asker
{
    public Func<double>? Ask { get; set; }

    public double Answer => Ask!();
}

/// <summary>A map square, which scripts see as a vector.</summary>
public readonly record struct Square(int x, int y);

[LuaVisible]
public static class Squares
{
    public static Square Step(Square square) => new(square.x + 1, square.y + 1);
}
