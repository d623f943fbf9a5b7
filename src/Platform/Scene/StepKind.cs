using System.Runtime.CompilerServices;

namespace Platform;

internal enum StepKind
{
    Step,
    Late,
    Fixed,
}

/// <summary>Where a component stands in each step list, plus one; 0 is nowhere.</summary>
[InlineArray(3)]
internal struct StepSlots
{
    private int _first;
}
