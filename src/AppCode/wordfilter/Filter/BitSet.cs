namespace WordFilter;

/// <summary>A fixed-size set of bits. Copies of the struct share the same bits.</summary>
internal readonly struct BitSet
{
    private readonly ulong[] _words;

    public BitSet(int length) => _words = new ulong[(length + 63) / 64];

    private BitSet(ulong[] words) => _words = words;

    public bool this[int index]
    {
        get => (_words[index >>> 6] >> index & 1) != 0;
        set => _words[index >>> 6] = _words[index >>> 6] & ~(1UL << index) | (value ? 1UL << index : 0);
    }

    public BitSet Copy() => new((ulong[])_words.Clone());

    /// <summary>Returns a larger copy. The additional bits are not set.</summary>
    public BitSet Grow(int length)
    {
        var words = new ulong[(length + 63) / 64];
        _words.CopyTo(words, 0);
        return new BitSet(words);
    }
}
