namespace Platform;

public enum SliderDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

internal static class SliderDirectionExtensions
{
    extension(SliderDirection direction)
    {
        /// <summary>0 for horizontal, 1 for vertical.</summary>
        public int Axis => direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft ? 0 : 1;

        /// <summary>Whether the value increases to the left or downward.</summary>
        public bool IsReversed => direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;
    }
}
