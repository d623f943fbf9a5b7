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

/// <summary>One-based index of the component in each step list. 0 if it is not in the list.</summary>
[InlineArray(5)]
internal struct StepSlots
{
    private int _firstSlot;
}
