using System.Diagnostics.CodeAnalysis;

namespace WordFilter;

/// <summary>
/// A trie of words. The node of a word's first character has the character's code as its ID. All other edges are stored in a single hash
/// table, so each step takes one lookup, and copying the trie only copies a few arrays.
/// </summary>
internal sealed class WordTrie
{
    public const int Root = -1;
    public const int None = -2;

    private const int FirstInnerNode = char.MaxValue + 1;
    private const int MinTableSize = 16;
    private const int FilterSizeShift = 3;

    private readonly BitSet _firstCharacters;
    private BitSet _wordEnds;
    private Edge[] _edges;
    private int _edgeCount;

    /// <summary>Number of bits to shift a hash to the right to get its slot in the table.</summary>
    private int _hashShift;

    // A Bloom filter of the edges, with eight bits per slot of the hash table. Nearly all lookups for clean text end here, without access
    // to the table, which is too large for the CPU's fast caches.
    private BitSet _edgeFilter;

    /// <param name="capacity">The number of characters for which to reserve space.</param>
    /// <param name="hasStartFilter">Whether to create <see cref="StartFilter"/>.</param>
    public WordTrie(int capacity = 0, bool hasStartFilter = false)
    {
        StartFilter = hasStartFilter ? new WordStartFilter() : null;
        _firstCharacters = new BitSet(FirstInnerNode);
        _wordEnds = new BitSet(FirstInnerNode);
        ResizeTable(GetTableSize(capacity));
    }

    private WordTrie(WordTrie source)
    {
        StartFilter = source.StartFilter?.Copy();
        _firstCharacters = source._firstCharacters.Copy();
        _wordEnds = source._wordEnds.Copy();
        _edges = (Edge[])source._edges.Clone();
        _edgeCount = source._edgeCount;
        _hashShift = source._hashShift;
        _edgeFilter = source._edgeFilter.Copy();
    }

    /// <summary>Null if it wasn't requested.</summary>
    public WordStartFilter? StartFilter { get; }

    public WordTrie Copy() => new(this);

    /// <summary>Whether this many characters can be added without resizing the table.</summary>
    public bool HasCapacityFor(int characterCount) => GetTableSize(_edgeCount + characterCount) <= _edges.Length;

    /// <summary>Adds a word. Empty words are ignored.</summary>
    public void Add(ReadOnlySpan<char> word)
    {
        if (word.IsEmpty)
            return;

        if (!HasCapacityFor(word.Length))
            ResizeTable(GetTableSize(_edgeCount + word.Length));

        StartFilter?.Add(word);
        _firstCharacters[word[0]] = true;
        int node = word[0];
        foreach (var character in word[1..])
        {
            var next = FindChild(node, character);
            if (next == None)
            {
                next = FirstInnerNode + _edgeCount++;
                Insert(new Edge(node, character, next));
            }

            node = next;
        }

        _wordEnds[node] = true;
    }

    /// <summary>Returns the child node for a character, or <see cref="None"/>.</summary>
    public int FindChild(int node, char character)
    {
        if (node == Root)
            return _firstCharacters[character] ? character : None;

        var hash = Hash(node, character);
        return _edgeFilter[GetFilterIndex(hash)] ? FindChildInTable(hash, node, character) : None;
    }

    public bool IsWordEnd(int node) => _wordEnds[node];

    /// <summary>Whether a single character is a word.</summary>
    public bool IsWord(char character) => _wordEnds[character];

    private static int GetTableSize(int edgeCount) =>
        (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(edgeCount + edgeCount / 3, MinTableSize));

    private static ulong Hash(int node, char character) => ((ulong)node << 16 | character) * 0x9E3779B97F4A7C15;

    private int GetFilterIndex(ulong hash) => (int)(hash >> (_hashShift - FilterSizeShift));

    private int FindChildInTable(ulong hash, int node, char character)
    {
        var edges = _edges;
        for (var slot = (int)(hash >> _hashShift); ; slot++)
        {
            ref readonly var edge = ref edges[slot & (edges.Length - 1)];
            if (edge.Parent == node && edge.Character == character)
                return edge.Child;
            if (edge.Child == 0)
                return None;
        }
    }

    private void Insert(in Edge edge)
    {
        var hash = Hash(edge.Parent, edge.Character);
        _edgeFilter[GetFilterIndex(hash)] = true;
        var slot = (int)(hash >> _hashShift);
        while (_edges[slot & (_edges.Length - 1)].Child != 0)
            slot++;
        _edges[slot & (_edges.Length - 1)] = edge;
    }

    [MemberNotNull(nameof(_edges))]
    private void ResizeTable(int size)
    {
        var oldEdges = _edges;
        _edges = new Edge[size];
        _edgeFilter = new BitSet(size << FilterSizeShift);
        _hashShift = 64 - BitOperations.Log2((uint)size);
        _wordEnds = _wordEnds.GetEnlargedCopy(FirstInnerNode + size);
        foreach (ref readonly var edge in oldEdges.AsSpan())
        {
            if (edge.Child != 0)
                Insert(edge);
        }
    }

    /// <summary>An edge from a node to its child. In an empty slot of the table, Child is 0.</summary>
    private readonly record struct Edge(int Parent, char Character, int Child);
}
