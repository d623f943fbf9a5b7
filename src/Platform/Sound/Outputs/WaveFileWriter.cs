using System.Buffers.Binary;
using System.Text;

namespace Platform;

/// <summary>
/// Writes 16-bit stereo WAV. Disposing it writes the length into the header, except for pipes, which keep the maximum length.
/// </summary>
internal sealed class WaveFileWriter : IDisposable
{
    private const int HeaderSize = 44;
    private const short Channels = 2;
    private const short BytesPerSample = 2;
    private const short BytesPerFrame = Channels * BytesPerSample;

    private readonly Stream _file;
    private byte[] _buffer = [];
    private bool _isDisposed;

    public WaveFileWriter(Stream file)
    {
        _file = file;
        WriteHeader(uint.MaxValue - HeaderSize);
    }

    /// <param name="samples">Interleaved left and right samples, from -1 to 1.</param>
    public void Write(ReadOnlySpan<float> samples)
    {
        if (_buffer.Length < samples.Length * BytesPerSample)
            _buffer = new byte[samples.Length * BytesPerSample];
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(_buffer.AsSpan(i * BytesPerSample), (short)MathF.Round(samples[i] * short.MaxValue));
        _file.Write(_buffer, 0, samples.Length * BytesPerSample);
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        if (_file.CanSeek)
        {
            var length = _file.Position - HeaderSize;
            _file.Position = 0;
            WriteHeader((uint)length);
        }

        _file.Dispose();
    }

    private void WriteHeader(uint dataSize)
    {
        using var writer = new BinaryWriter(_file, Encoding.Latin1, leaveOpen: true);
        writer.Write("RIFF"u8);
        writer.Write(dataSize + HeaderSize - 8);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);       // length of this chunk
        writer.Write(WaveDecoder.PcmFormatTag);
        writer.Write(Channels);
        writer.Write(SoundMixer.SampleRate);
        writer.Write(SoundMixer.SampleRate * BytesPerFrame);
        writer.Write(BytesPerFrame);
        writer.Write((short)(BytesPerSample * 8));
        writer.Write("data"u8);
        writer.Write(dataSize);
    }
}
