using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Reads a WAV file in place: whole numbers of 8 to 32 bits, or floating ones of 32.</summary>
internal sealed class WaveSamples : Samples
{
    private const int WholeNumbers = 1;
    private const int FloatingNumbers = 3;
    private const int Extended = 0xFFFE;

    private readonly ReadOnlyMemory<byte> _data;
    private readonly int _sampleBytes;
    private readonly int _frameBytes;
    private readonly bool _isFloating;
    private int _place;

    public WaveSamples(byte[] bytes)
    {
        if (bytes.Length < 12 || !bytes.AsSpan().StartsWith("RIFF"u8) || !bytes.AsSpan(8).StartsWith("WAVE"u8))
            throw new InvalidDataException("it is no WAV or Ogg file.");

        var format = FindChunk(bytes, "fmt "u8).Span;
        if (format.Length < 16)
            throw new InvalidDataException("its format is missing.");

        var kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        if (kind == Extended && format.Length >= 26)
            kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);
        Channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        Rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        _sampleBytes = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]) / 8;
        _frameBytes = _sampleBytes * Channels;
        _isFloating = kind == FloatingNumbers;
        if (Channels == 0 || Rate is < 1000 or > 384000 || !(_isFloating ? _sampleBytes == 4 : kind == WholeNumbers && _sampleBytes is >= 1 and <= 4))
            throw new InvalidDataException("its format is not known.");

        _data = FindChunk(bytes, "data"u8);
        _data = _data[..(_data.Length / _frameBytes * _frameBytes)];
    }

    public override int Rate { get; }

    public override int Channels { get; }

    public override int Read(Span<float> samples)
    {
        var channels = Math.Min(Channels, 2);
        var count = Math.Min(samples.Length / channels, (_data.Length - _place) / _frameBytes);
        var data = _data.Span.Slice(_place, count * _frameBytes);
        _place += data.Length;
        if (_sampleBytes == 2 && Channels == channels)
        {
            var values = MemoryMarshal.Cast<byte, short>(data);
            for (var i = 0; i < values.Length; i++)
                samples[i] = values[i] * (1f / 32768);
            return count;
        }

        for (var i = 0; i < count; i++)
        {
            for (var channel = 0; channel < channels; channel++)
                samples[i * channels + channel] = ReadSample(data[(i * _frameBytes + channel * _sampleBytes)..]);
        }

        return count;
    }

    public override void Rewind() => _place = 0;

    private float ReadSample(ReadOnlySpan<byte> data) => _sampleBytes switch
    {
        1 => (data[0] - 128) / 128f,
        2 => BinaryPrimitives.ReadInt16LittleEndian(data) / 32768f,
        3 => (data[0] << 8 | data[1] << 16 | data[2] << 24) / 2147483648f,
        _ when _isFloating => BinaryPrimitives.ReadSingleLittleEndian(data),
        _ => BinaryPrimitives.ReadInt32LittleEndian(data) / 2147483648f,
    };

    /// <summary>The content of the first part with that name; a cut-off one as far as it goes.</summary>
    private static ReadOnlyMemory<byte> FindChunk(byte[] bytes, ReadOnlySpan<byte> name)
    {
        for (long place = 12; place + 8 <= bytes.Length;)
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan((int)place + 4));
            if (bytes.AsSpan((int)place, 4).SequenceEqual(name))
                return bytes.AsMemory((int)place + 8, (int)Math.Min(length, bytes.Length - place - 8));

            // Parts begin at even places.
            place += 8 + length + (length & 1);
        }

        throw new InvalidDataException("a part of it is missing.");
    }
}
