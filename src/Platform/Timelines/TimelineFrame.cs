namespace Platform;

/// <summary>Where a timeline stands in one frame.</summary>
/// <param name="Before">Its time in the frame before, in seconds.</param>
/// <param name="Now">Its time now.</param>
/// <param name="IsMovedByHand">Whether the time was set, instead of having passed.</param>
/// <param name="IsPreview">Whether the timeline is only looked at, and does not play.</param>
public readonly record struct TimelineFrame(double Before, double Now, bool IsMovedByHand, bool IsPreview);
