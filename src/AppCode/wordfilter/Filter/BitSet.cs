namespace WordFilter;

/// <summary>A fixed-size set of bits. Copies of the struct share the same bits.</summary>
internal readonly struct BitSet
{
    private readonly ulong[] _bits;

    public BitSet(int length) => _bits = new ulong[(length + 63) / 64];

    private BitSet(ulong[] words) => _bits = words;

    public bool this[int index]
    {
        get => (_bits[index >>> 6] >> index & 1) != 0;
        set => _bits[index >>> 6] = _bits[index >>> 6] & ~(1UL << index) | (value ? 1UL << index : 0);
    }

    public BitSet Copy() => new((ulong[])_bits.Clone());

    /// <summary>The additional bits are not set.</summary>
    public BitSet GetEnlargedCopy(int length)
    {
        var words = new ulong[(length + 63) / 64];
        _bits.CopyTo(words, 0);
        return new BitSet(words);
    }
}
