using System.Runtime.CompilerServices;

namespace Platform;

internal enum StepKind
{
    Step,
    Animation,
    Late,
    Fixed,
}

/// <summary>Where a component stands in each step list, plus one; 0 is nowhere.</summary>
[InlineArray(4)]
internal struct StepSlots
{
    private int _first;
}
