using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Reads a WAV file bit by bit: whole numbers of 8 to 32 bits, or floating ones of 32.</summary>
internal sealed class WaveSamples : Samples
{
    private const int WholeNumbers = 1;
    private const int FloatingNumbers = 3;
    private const int Extended = 0xFFFE;

    private readonly FileBytes _file;
    private readonly int _start;
    private readonly int _length;
    private readonly int _sampleBytes;
    private readonly int _frameBytes;
    private readonly bool _isFloating;
    private byte[] _part = [];
    private int _place;

    public WaveSamples(FileBytes file)
    {
        _file = file;
        Span<byte> head = stackalloc byte[12];
        if (file.Read(0, head) < head.Length || !head.StartsWith("RIFF"u8) || !head[8..].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("it is no WAV or Ogg file.");

        Span<byte> format = stackalloc byte[26];
        var (start, length) = FindChunk("fmt "u8);
        format = format[..file.Read(start, format[..Math.Min(length, format.Length)])];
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

        (_start, length) = FindChunk("data"u8);
        _length = length / _frameBytes * _frameBytes;
    }

    public override int Rate { get; }

    public override int Channels { get; }

    public override int Read(Span<float> samples)
    {
        var channels = Math.Min(Channels, 2);
        var size = Math.Min(samples.Length / channels * _frameBytes, _length - _place);
        if (_part.Length < size)
            _part = new byte[size];

        var count = _file.Read(_start + _place, _part.AsSpan(0, size)) / _frameBytes;
        var data = _part.AsSpan(0, count * _frameBytes);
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

    /// <summary>Where the first part with that name lies; a cut-off one as far as it goes.</summary>
    private (int Start, int Length) FindChunk(ReadOnlySpan<byte> name)
    {
        Span<byte> head = stackalloc byte[8];
        for (long place = 12; place + head.Length <= _file.Length;)
        {
            _file.Read((int)place, head);
            var length = BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
            if (head.StartsWith(name))
                return ((int)place + head.Length, (int)Math.Min(length, _file.Length - place - head.Length));

            // Parts begin at even places.
            place += 8 + length + (length & 1);
        }

        throw new InvalidDataException("a part of it is missing.");
    }
}
