using System.Runtime.CompilerServices;

namespace Platform;

internal enum StepKind
{
    Step,
    Animation,
    Late,
    Fixed,
    Effect,
}

/// <summary>Where a component stands in each step list, plus one; 0 is nowhere.</summary>
[InlineArray(5)]
internal struct StepSlots
{
    private int _first;
}
