using NVorbis;

namespace Platform;

/// <summary>Decodes an Ogg Vorbis file while it is playing.</summary>
internal sealed class VorbisDecoder : SoundDecoder
{
    private readonly VorbisReader _reader;
    private float[] _multichannelSamples = [];

    public VorbisDecoder(byte[] bytes) => _reader = new VorbisReader(new MemoryStream(bytes, writable: false)) { ClipSamples = false };

    public override int SampleRate => _reader.SampleRate;

    public override int Channels => _reader.Channels;

    public override int Read(Span<float> samples)
    {
        if (Channels <= 2)
            return _reader.ReadSamples(samples) / Channels;

        // Only the first two channels are used.
        var count = samples.Length / 2 * Channels;
        if (_multichannelSamples.Length < count)
            _multichannelSamples = new float[count];
        var read = _reader.ReadSamples(_multichannelSamples.AsSpan(0, count)) / Channels;
        for (var i = 0; i < read; i++)
            (samples[i * 2], samples[i * 2 + 1]) = (_multichannelSamples[i * Channels], _multichannelSamples[i * Channels + 1]);
        return read;
    }

    public override void Rewind() => _reader.SeekTo(0);

    public override void Dispose() => _reader.Dispose();
}
