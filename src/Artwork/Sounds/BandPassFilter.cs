namespace Artwork.Sounds;

/// <summary>A band-pass filter.</summary>
internal sealed class BandPassFilter
{
    private float _lowPass;
    private float _bandPass;

    /// <param name="frequency">The center frequency in hertz, up to a sixth of the sample rate.</param>
    /// <param name="width">The bandwidth: from near 0, a whistle, to 2, hardly a filter.</param>
    public float Apply(float value, float frequency, float width)
    {
        var speed = 2 * MathF.Sin(MathF.PI * frequency / AudioBuffer.SampleRate);
        _lowPass += speed * _bandPass;
        _bandPass += speed * (value - _lowPass - width * _bandPass);
        return _bandPass;
    }
}
