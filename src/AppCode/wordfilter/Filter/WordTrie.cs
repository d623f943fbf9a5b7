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
    private const int FilterBits = 3;

    private readonly BitSet _firstCharacters;
    private BitSet _wordEnds;
    private Edge[] _edges;
    private int _edgeCount;

    /// <summary>Number of bits to shift a hash to the right to get its slot in the table.</summary>
    private int _shift;

    // A filter with eight bits per slot of the hash table, of which each edge sets one. Nearly all lookups for clean text end here, without
    // access to the table, which is too large for the CPU's fast caches.
    private BitSet _filter;

    /// <param name="capacity">The number of characters for which to reserve space.</param>
    /// <param name="hasPrefixes">Whether to create <see cref="Prefixes"/>.</param>
    public WordTrie(int capacity = 0, bool hasPrefixes = false)
    {
        Prefixes = hasPrefixes ? new PrefixFilter() : null;
        _firstCharacters = new BitSet(FirstInnerNode);
        _wordEnds = new BitSet(FirstInnerNode);
        Resize(GetTableSize(capacity));
    }

    private WordTrie(WordTrie source)
    {
        Prefixes = source.Prefixes?.Copy();
        _firstCharacters = source._firstCharacters.Copy();
        _wordEnds = source._wordEnds.Copy();
        _edges = (Edge[])source._edges.Clone();
        _edgeCount = source._edgeCount;
        _shift = source._shift;
        _filter = source._filter.Copy();
    }

    /// <summary>Quickly rules out positions at which no word begins. Null if it wasn't requested.</summary>
    public PrefixFilter? Prefixes { get; }

    public WordTrie Copy() => new(this);

    /// <summary>Whether this many characters can be added without resizing the table.</summary>
    public bool HasCapacityFor(int characters) => GetTableSize(_edgeCount + characters) <= _edges.Length;

    /// <summary>Adds a word. Empty words are ignored.</summary>
    public void Add(ReadOnlySpan<char> word)
    {
        if (word.IsEmpty)
            return;

        if (!HasCapacityFor(word.Length))
            Resize(GetTableSize(_edgeCount + word.Length));

        Prefixes?.Add(word);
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
        return _filter[GetFilterIndex(hash)] ? FindEdge(hash, node, character) : None;
    }

    public bool IsWordEnd(int node) => _wordEnds[node];

    /// <summary>Whether a single character is a word.</summary>
    public bool Contains(char character) => _wordEnds[character];

    private static int GetTableSize(int count) =>
        (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(count + count / 3, MinTableSize));

    private static ulong Hash(int node, char character) => ((ulong)node << 16 | character) * 0x9E3779B97F4A7C15;

    private int GetFilterIndex(ulong hash) => (int)(hash >> (_shift - FilterBits));

    private int FindEdge(ulong hash, int node, char character)
    {
        var edges = _edges;
        for (var slot = (int)(hash >> _shift); ; slot++)
        {
            ref readonly var edge = ref edges[slot & (edges.Length - 1)];
            if (edge.Node == node && edge.Character == character)
                return edge.Next;
            if (edge.Next == 0)
                return None;
        }
    }

    private void Insert(in Edge edge)
    {
        var hash = Hash(edge.Node, edge.Character);
        _filter[GetFilterIndex(hash)] = true;
        var slot = (int)(hash >> _shift);
        while (_edges[slot & (_edges.Length - 1)].Next != 0)
            slot++;
        _edges[slot & (_edges.Length - 1)] = edge;
    }

    [MemberNotNull(nameof(_edges))]
    private void Resize(int size)
    {
        var oldEdges = _edges;
        _edges = new Edge[size];
        _filter = new BitSet(size << FilterBits);
        _shift = 64 - BitOperations.Log2((uint)size);
        _wordEnds = _wordEnds.Grow(FirstInnerNode + size);
        foreach (ref readonly var edge in oldEdges.AsSpan())
        {
            if (edge.Next != 0)
                Insert(edge);
        }
    }

    /// <summary>An edge from a node to its child. In an empty slot of the table, Next is 0.</summary>
    private readonly record struct Edge(int Node, char Character, int Next);
}
