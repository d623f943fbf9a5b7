namespace Artwork.Sounds;

internal sealed class BandPassFilter
{
    private float _lowPass;
    private float _bandPass;

    /// <param name="frequency">The center frequency in hertz, up to a sixth of the sample rate.</param>
    /// <param name="bandwidth">From near 0, which turns noise into a whistle, to 1.4.</param>
    public float Apply(float sample, float frequency, float bandwidth)
    {
        var speed = 2 * MathF.Sin(MathF.PI * frequency / AudioBuffer.SampleRate);
        _lowPass += speed * _bandPass;
        _bandPass += speed * (sample - _lowPass - bandwidth * _bandPass);
        return _bandPass;
    }
}
