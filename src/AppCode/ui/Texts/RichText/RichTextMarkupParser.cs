/// <summary>Parses a string with "#" codes into a tree of marks, which are stored in text order. The first mark is the root.</summary>
internal sealed class RichTextMarkupParser
{
    public const int ROOT_ID = 0;

    public const int MARK_NORMAL = 1;
    public const int MARK_ITALIC = 3;
    public const int MARK_BOLD = 4;
    public const int MARK_SIZE = 5;
    public const int MARK_COLOR = 6;
    public const int MARK_UNDERLINE = 7;
    public const int MARK_LINK = 8;
    public const int MARK_PHOTO = 9;
    public const int MARK_FACE = 10;
    public const int MARK_COUNTRYCODE = 11;

    private const int MarkPoolSize = 100;

    /// <summary>Text whose codes are nested more deeply is shown unparsed, because recursion could overflow the stack.</summary>
    private const int MaxNestingDepth = 500;

    private static readonly ObjectPool<MarkItem> s_markPool = new(MarkPoolSize);

    private readonly List<MarkItem> _marks = [new MarkItem()];

    /// <summary>IDs of the marks that contain the current position.</summary>
    private readonly Stack<int> _openMarkIds = new();

    /// <summary>The cleaned text. The marks' values are slices of it.</summary>
    private char[] _markup = [];

    public int Count => _marks.Count;

    public MarkItem this[int markId] => _marks[markId];

    public static void CleanPool() => s_markPool.ClearPool();

    /// <summary>Parses a string. Its marks replace the previous ones.</summary>
    public void Parse(string markup)
    {
        Clear();
        if (_markup.Length < markup.Length)
            _markup = new char[markup.Length];
        markup.CopyTo(_markup);
        ReadOnlyMemory<char> text = _markup.AsMemory(0, RichTextMarkupCleaner.Clean(_markup.AsSpan(0, markup.Length)));

        for (var rest = text; !rest.IsEmpty && TryParseMark(ref rest);)
        {
        }

        if (_openMarkIds.Count == 1)
            return;

        Clear();
        CreateNewMarkItem(MARK_NORMAL, text);
    }

    /// <summary>Removes all marks except the root.</summary>
    public void Clear()
    {
        for (var i = 1; i < _marks.Count; i++)
            s_markPool.Release(_marks[i]);
        _marks.RemoveRange(1, _marks.Count - 1);
        _openMarkIds.Clear();
        _openMarkIds.Push(ROOT_ID);
    }

    /// <summary>Reads the next mark and removes it from the text. Returns false if the rest can't be parsed.</summary>
    private bool TryParseMark(ref ReadOnlyMemory<char> text)
    {
        var characters = text.Span;
        if (characters[0] != '#')
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, characters.IndexOf('#') is > 0 and var next ? next : characters.Length));

        // A single "#" at the end is plain text.
        if (characters.Length == 1)
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, 1));

        if (characters[1] == '#')
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, 2)[..1]);

        if (characters[1] == 'n')
        {
            Take(ref text, 2);
            return _openMarkIds.TryPop(out _);
        }

        var end = characters.IndexOf("#n");
        return end < 0
            ? CreateNewMarkItem(MARK_NORMAL, Take(ref text, characters.Length))
            : CreateStyleMarkItem(Take(ref text, end + 2));
    }

    private static ReadOnlyMemory<char> Take(ref ReadOnlyMemory<char> text, int length)
    {
        var taken = text[..length];
        text = text[length..];
        return taken;
    }

    private bool CreateNewMarkItem(int markType, ReadOnlyMemory<char> value)
    {
        if (!_openMarkIds.TryPeek(out var parent))
            return false;

        var mark = s_markPool.Get();
        mark.markId = _marks.Count;
        mark.markType = markType;
        mark.parentId = parent;
        mark.value = value;
        _marks.Add(mark);
        return true;
    }

    /// <param name="text">The code, from its "#" to the "#n" after its argument.</param>
    private bool CreateStyleMarkItem(ReadOnlyMemory<char> text)
    {
        var markType = text.Span[1] switch
        {
            'i' => MARK_ITALIC,
            'b' => MARK_BOLD,
            's' => MARK_SIZE,
            'c' => MARK_COLOR,
            'u' => MARK_UNDERLINE,
            'l' => MARK_LINK,
            'p' => MARK_PHOTO,
            'f' => MARK_FACE,
            'g' => MARK_COUNTRYCODE,
            _ => MARK_NORMAL,
        };

        // An emoji consists of two UTF-16 code units.
        var isPair = char.IsSurrogatePair(text.Span[1], text.Span[2]);
        if (!CreateNewMarkItem(markType, text[(isPair ? 3 : 2)..^2]))
            return false;

        if (markType is >= MARK_ITALIC and <= MARK_LINK)
            _openMarkIds.Push(_marks.Count - 1);
        return _openMarkIds.Count <= MaxNestingDepth;
    }
}
