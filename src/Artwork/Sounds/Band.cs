namespace Artwork.Sounds;

/// <summary>Lets a band of frequencies through.</summary>
internal sealed class Band
{
    private float _low;
    private float _middle;

    /// <param name="frequency">Its middle in hertz, up to a sixth of the rate.</param>
    /// <param name="width">From near 0, a whistle, to 2, hardly a filter.</param>
    public float Pass(float value, float frequency, float width)
    {
        var speed = 2 * MathF.Sin(MathF.PI * frequency / Wave.Rate);
        _low += speed * _middle;
        _middle += speed * (value - _low - width * _middle);
        return _middle;
    }
}
