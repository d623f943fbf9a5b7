using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Reads a WAV file while it is playing. Its samples can be integers of 8 to 32 bits or 32-bit floats.</summary>
internal sealed class WaveDecoder : SoundDecoder
{
    public const short PcmFormatTag = 1;

    private const int FloatFormatTag = 3;
    private const int ExtensibleFormatTag = 0xFFFE;

    private readonly Func<int, Span<byte>, int> _readBytes;
    private readonly int _fileLength;
    private readonly int _dataStart;
    private readonly int _dataLength;
    private readonly int _bytesPerSample;
    private readonly int _bytesPerFrame;
    private readonly bool _isFloat;
    private byte[] _buffer = [];
    private volatile int _offset;
    private volatile bool _isDisposed;

    /// <param name="readBytes">Reads bytes from an offset in the file and returns how many were read. Must be thread-safe.</param>
    public WaveDecoder(Func<int, Span<byte>, int> readBytes, int fileLength)
    {
        (_readBytes, _fileLength) = (readBytes, fileLength);
        Span<byte> header = stackalloc byte[12];
        if (readBytes(0, header) < header.Length || !header.StartsWith("RIFF"u8) || !header[8..].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("it is not a WAV or Ogg file.");

        Span<byte> format = stackalloc byte[26];
        var (start, length) = FindChunk("fmt "u8);
        format = format[..readBytes(start, format[..Math.Min(length, format.Length)])];
        if (format.Length < 16)
            throw new InvalidDataException("its format is missing.");

        var kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        if (kind == ExtensibleFormatTag && format.Length >= 26)
            kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);
        Channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        SampleRate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        _bytesPerSample = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]) / 8;
        _bytesPerFrame = _bytesPerSample * Channels;
        _isFloat = kind == FloatFormatTag;
        if (Channels == 0 || SampleRate is < 1000 or > 384000
            || !(_isFloat ? _bytesPerSample == 4 : kind == PcmFormatTag && _bytesPerSample is >= 1 and <= 4))
        {
            throw new InvalidDataException("its format is not supported.");
        }

        (_dataStart, length) = FindChunk("data"u8);
        _dataLength = length / _bytesPerFrame * _bytesPerFrame;
    }

    public override int SampleRate { get; }

    public override int Channels { get; }

    /// <summary>Whether the sound is longer than the part that is read ahead.</summary>
    public bool NeedsPrefetching => _dataLength > BytesPerSecond;

    private int BytesPerSecond => SampleRate * _bytesPerFrame;

    public override int Read(Span<float> samples)
    {
        var channels = Math.Min(Channels, 2);
        var size = Math.Min(samples.Length / channels * _bytesPerFrame, _dataLength - _offset);
        if (_buffer.Length < size)
            _buffer = new byte[size];

        var count = _readBytes(_dataStart + _offset, _buffer.AsSpan(0, size)) / _bytesPerFrame;
        var data = _buffer.AsSpan(0, count * _bytesPerFrame);
        _offset += data.Length;
        if (_bytesPerSample == 2 && Channels == channels)
        {
            var values = MemoryMarshal.Cast<byte, short>(data);
            for (var i = 0; i < values.Length; i++)
                samples[i] = values[i] * (1f / 32768);
            return count;
        }

        for (var i = 0; i < count; i++)
        {
            for (var channel = 0; channel < channels; channel++)
                samples[i * channels + channel] = ReadSample(data[(i * _bytesPerFrame + channel * _bytesPerSample)..]);
        }

        return count;
    }

    public override void Rewind() => _offset = 0;

    public override void Dispose() => _isDisposed = true;

    /// <summary>
    /// Reads the next second, only to bring it into the system's file cache. Thread-safe. Returns false once the sound has ended.
    /// </summary>
    public bool Prefetch(Span<byte> buffer)
    {
        var offset = _offset;
        for (var remaining = BytesPerSecond; remaining > 0 && !_isDisposed;)
        {
            // A loop continues at the start.
            if (offset == _dataLength)
                offset = 0;
            var count = _readBytes(_dataStart + offset, buffer[..Math.Min(buffer.Length, Math.Min(remaining, _dataLength - offset))]);
            if (count == 0)
                break;

            offset += count;
            remaining -= count;
        }

        return !_isDisposed;
    }

    private float ReadSample(ReadOnlySpan<byte> data) => _bytesPerSample switch
    {
        1 => (data[0] - 128) / 128f,
        2 => BinaryPrimitives.ReadInt16LittleEndian(data) / 32768f,
        3 => (data[0] << 8 | data[1] << 16 | data[2] << 24) / 2147483648f,
        _ when _isFloat => BinaryPrimitives.ReadSingleLittleEndian(data),
        _ => BinaryPrimitives.ReadInt32LittleEndian(data) / 2147483648f,
    };

    /// <summary>Returns the first chunk with this name. A truncated chunk ends with the file.</summary>
    private (int Start, int Length) FindChunk(ReadOnlySpan<byte> name)
    {
        Span<byte> header = stackalloc byte[8];
        for (long offset = 12; offset + header.Length <= _fileLength;)
        {
            _readBytes((int)offset, header);
            var length = BinaryPrimitives.ReadUInt32LittleEndian(header[4..]);
            if (header.StartsWith(name))
                return ((int)offset + header.Length, (int)Math.Min(length, _fileLength - offset - header.Length));

            // Chunks start at even offsets.
            offset += 8 + length + (length & 1);
        }

        throw new InvalidDataException("a required chunk is missing.");
    }
}
