using System.Diagnostics.CodeAnalysis;

namespace WordFilter;

/// <summary>
/// Words by character. The node of a word's first character has that character's number; the branches between all other
/// nodes stand in one hash table. A step costs one look-up, however many words there are, and a copy is a few block copies.
/// </summary>
internal sealed class WordTree
{
    public const int Root = -1;
    public const int None = -2;

    private const int FirstInnerNode = char.MaxValue + 1;
    private const int SmallestTable = 16;
    private const int MarkBits = 3;

    private readonly BitSet _firsts;
    private BitSet _ends;
    private Branch[] _branches;
    private int _count;
    private int _shift;

    // Eight bits for each place of the table, one set for each branch. Nearly all steps through a clean text end here,
    // without touching the table, which is too large for the fast caches.
    private BitSet _marks;

    /// <param name="capacity">Characters for which there is room from the start.</param>
    /// <param name="hasStarts">Whether it is worth knowing how words begin.</param>
    public WordTree(int capacity = 0, bool hasStarts = false)
    {
        Starts = hasStarts ? new WordStarts() : null;
        _firsts = new BitSet(FirstInnerNode);
        _ends = new BitSet(FirstInnerNode);
        Resize(TableSize(capacity));
    }

    private WordTree(WordTree source)
    {
        Starts = source.Starts?.Copy();
        _firsts = source._firsts.Copy();
        _ends = source._ends.Copy();
        _branches = (Branch[])source._branches.Clone();
        _count = source._count;
        _shift = source._shift;
        _marks = source._marks.Copy();
    }

    public WordStarts? Starts { get; }

    public WordTree Copy() => new(this);

    /// <summary>Whether so many more characters fit without a larger table.</summary>
    public bool HasRoomFor(int characters) => TableSize(_count + characters) <= _branches.Length;

    /// <summary>Adds a word; one without characters is none.</summary>
    public void Add(ReadOnlySpan<char> word)
    {
        if (word.IsEmpty)
            return;

        if (!HasRoomFor(word.Length))
            Resize(TableSize(_count + word.Length));

        Starts?.Add(word);
        _firsts[word[0]] = true;
        int node = word[0];
        foreach (var character in word[1..])
        {
            var next = Next(node, character);
            if (next == None)
            {
                next = FirstInnerNode + _count++;
                Insert(new Branch(node, character, next));
            }

            node = next;
        }

        _ends[node] = true;
    }

    /// <summary>The node that follows for a character, or none.</summary>
    public int Next(int node, char character)
    {
        if (node == Root)
            return _firsts[character] ? character : None;

        var hash = Hash(node, character);
        return _marks[Mark(hash)] ? Find(hash, node, character) : None;
    }

    /// <summary>Whether a word ends at a node.</summary>
    public bool IsEnd(int node) => _ends[node];

    /// <summary>Whether a character is a whole word.</summary>
    public bool Contains(char character) => _ends[character];

    private static int TableSize(int count) =>
        (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(count + count / 3, SmallestTable));

    private static ulong Hash(int node, char character) => ((ulong)node << 16 | character) * 0x9E3779B97F4A7C15;

    private int Mark(ulong hash) => (int)(hash >> (_shift - MarkBits));

    private int Find(ulong hash, int node, char character)
    {
        var branches = _branches;
        for (var slot = (int)(hash >> _shift); ; slot++)
        {
            ref readonly var branch = ref branches[slot & (branches.Length - 1)];
            if (branch.Node == node && branch.Character == character)
                return branch.Next;
            if (branch.Next == 0)
                return None;
        }
    }

    private void Insert(in Branch branch)
    {
        var hash = Hash(branch.Node, branch.Character);
        _marks[Mark(hash)] = true;
        var slot = (int)(hash >> _shift);
        while (_branches[slot & (_branches.Length - 1)].Next != 0)
            slot++;
        _branches[slot & (_branches.Length - 1)] = branch;
    }

    [MemberNotNull(nameof(_branches))]
    private void Resize(int size)
    {
        var old = _branches;
        _branches = new Branch[size];
        _marks = new BitSet(size << MarkBits);
        _shift = 64 - BitOperations.Log2((uint)size);
        _ends = _ends.Grow(FirstInnerNode + size);
        foreach (ref readonly var branch in old.AsSpan())
        {
            if (branch.Next != 0)
                Insert(branch);
        }
    }

    /// <summary>The way from a node to the next one; an empty place of the table has no next one.</summary>
    private readonly record struct Branch(int Node, char Character, int Next);
}
