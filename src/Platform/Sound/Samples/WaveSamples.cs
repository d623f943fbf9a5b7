using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Reads a WAV file bit by bit: whole numbers of 8 to 32 bits, or floating ones of 32.</summary>
internal sealed class WaveSamples : Samples
{
    private const int WholeNumbers = 1;
    private const int FloatingNumbers = 3;
    private const int Extended = 0xFFFE;

    private readonly Func<int, Span<byte>, int> _read;
    private readonly int _fileLength;
    private readonly int _start;
    private readonly int _length;
    private readonly int _sampleBytes;
    private readonly int _frameBytes;
    private readonly bool _isFloating;
    private byte[] _part = [];
    private volatile int _place;
    private volatile bool _isDisposed;

    /// <param name="read">Fills what it can from a place in the file on; returns how much. Any thread.</param>
    public WaveSamples(Func<int, Span<byte>, int> read, int fileLength)
    {
        (_read, _fileLength) = (read, fileLength);
        Span<byte> head = stackalloc byte[12];
        if (read(0, head) < head.Length || !head.StartsWith("RIFF"u8) || !head[8..].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("it is no WAV or Ogg file.");

        Span<byte> format = stackalloc byte[26];
        var (start, length) = FindChunk("fmt "u8);
        format = format[..read(start, format[..Math.Min(length, format.Length)])];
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

    /// <summary>Whether it lasts longer than what is read ahead.</summary>
    public bool IsLong => _length > SecondBytes;

    private int SecondBytes => Rate * _frameBytes;

    public override int Read(Span<float> samples)
    {
        var channels = Math.Min(Channels, 2);
        var size = Math.Min(samples.Length / channels * _frameBytes, _length - _place);
        if (_part.Length < size)
            _part = new byte[size];

        var count = _read(_start + _place, _part.AsSpan(0, size)) / _frameBytes;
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

    public override void Dispose() => _isDisposed = true;

    /// <summary>Reads the next second for nothing but the system's memory. Any thread; false once the sound has ended.</summary>
    public bool ReadAhead(Span<byte> part)
    {
        var place = _place;
        for (var left = SecondBytes; left > 0 && !_isDisposed;)
        {
            // A loop goes on at the start.
            if (place == _length)
                place = 0;
            var count = _read(_start + place, part[..Math.Min(part.Length, Math.Min(left, _length - place))]);
            if (count == 0)
                break;

            place += count;
            left -= count;
        }

        return !_isDisposed;
    }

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
        for (long place = 12; place + head.Length <= _fileLength;)
        {
            _read((int)place, head);
            var length = BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
            if (head.StartsWith(name))
                return ((int)place + head.Length, (int)Math.Min(length, _fileLength - place - head.Length));

            // Parts begin at even places.
            place += 8 + length + (length & 1);
        }

        throw new InvalidDataException("a part of it is missing.");
    }
}
