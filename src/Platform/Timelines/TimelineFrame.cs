namespace Platform;

/// <summary>The time of a timeline in one frame.</summary>
/// <param name="Before">Time in the previous frame, in seconds.</param>
/// <param name="Now">Current time, in seconds.</param>
/// <param name="IsMovedByHand">Whether the time was set, instead of advanced by playing.</param>
/// <param name="IsPreview">Whether this is a preview of a timeline that doesn't play.</param>
public readonly record struct TimelineFrame(double Before, double Now, bool IsMovedByHand, bool IsPreview);
