namespace Artwork.Sounds;

/// <summary>A band-pass filter.</summary>
internal sealed class BandPassFilter
{
    private float _low;
    private float _middle;

    /// <param name="frequency">The center frequency in hertz, up to a sixth of the sample rate.</param>
    /// <param name="width">The bandwidth: from near 0, a whistle, to 2, hardly a filter.</param>
    public float Apply(float value, float frequency, float width)
    {
        var speed = 2 * MathF.Sin(MathF.PI * frequency / AudioBuffer.Rate);
        _low += speed * _middle;
        _middle += speed * (value - _low - width * _middle);
        return _middle;
    }
}
