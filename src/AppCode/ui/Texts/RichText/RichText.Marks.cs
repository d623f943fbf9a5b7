/// <summary>From the "#" codes to marks, which lie in the order of the text.</summary>
public sealed partial class RichText
{
    private const int ROOT_ID = 0;

    private const int MARK_ROOT = 0;
    private const int MARK_NORMAL = 1;
    private const int MARK_ITALIC = 3;
    private const int MARK_BOLD = 4;
    private const int MARK_SIZE = 5;
    private const int MARK_COLOR = 6;
    private const int MARK_UNDERLINE = 7;
    private const int MARK_LINK = 8;
    private const int MARK_PHOTO = 9;
    private const int MARK_FACE = 10;
    private const int MARK_COUNTRYCODE = 11;

    /// <summary>Codes within codes beyond this are shown as they were written: each takes room on the stack.</summary>
    private const int MostLevels = 500;

    private readonly List<MarkItem> m_MarkItemList = [];

    /// <summary>The codes that are open at the place of reading.</summary>
    private readonly Stack<int> m_AnalyzeStack = new();

    private MarkItem? m_TreeRoot;
    private string m_OriginalText = "";

    /// <summary>The cleaned text, which the marks' values are parts of.</summary>
    private char[] _markup = [];

    private void AnalyzeOriginalText()
    {
        Clear();
        if (_markup.Length < m_OriginalText.Length)
            _markup = new char[m_OriginalText.Length];
        m_OriginalText.CopyTo(_markup);
        ReadOnlyMemory<char> text = _markup.AsMemory(0, HashMarkup.Clean(_markup.AsSpan(0, m_OriginalText.Length)));

        for (var rest = text; !rest.IsEmpty && ReadMark(ref rest);)
        {
        }

        if (m_AnalyzeStack.Count == 1)
            return;

        Clear();
        CreateNewMarkItem(MARK_NORMAL, text);
    }

    /// <summary>Gives back the marks of the last text.</summary>
    private void Clear()
    {
        for (var i = 1; i < m_MarkItemList.Count; i++)
            s_MarkItemPool.Release(m_MarkItemList[i]);
        m_MarkItemList.Clear();
        m_MarkItemList.Add(m_TreeRoot!);
        m_AnalyzeStack.Clear();
        m_AnalyzeStack.Push(ROOT_ID);
        m_StringBuilder.Clear();
        s_ImageItemPool.ReleaseAll(m_ImageItemList);
        s_LinkItemPool.ReleaseAll(m_LinkItemList);
        s_UnderlineItemPool.ReleaseAll(m_UnderlineItemList);
        s_CountryCodeItemPool.ReleaseAll(m_CountryCodeItemList);
        m_ActiveFaceCount = 0;
    }

    /// <summary>Takes the next mark off the text; false where nothing can follow.</summary>
    private bool ReadMark(ref ReadOnlyMemory<char> text)
    {
        var letters = text.Span;
        if (letters[0] != '#')
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, letters.IndexOf('#') is > 0 and var next ? next : letters.Length));

        // A player may well end a line with "#".
        if (letters.Length == 1)
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, 1));

        if (letters[1] == '#')
            return CreateNewMarkItem(MARK_NORMAL, Take(ref text, 2)[..1]);

        if (letters[1] == 'n')
        {
            Take(ref text, 2);
            return m_AnalyzeStack.TryPop(out _);
        }

        var end = letters.IndexOf("#n");
        return end < 0
            ? CreateNewMarkItem(MARK_NORMAL, Take(ref text, letters.Length))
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
        if (!m_AnalyzeStack.TryPeek(out var parent))
            return false;

        var mark = s_MarkItemPool.Get();
        mark.markId = m_MarkItemList.Count;
        mark.markType = markType;
        mark.parentId = parent;
        mark.value = value;
        m_MarkItemList.Add(mark);
        return true;
    }

    /// <param name="text">From the "#" to the closing "#n".</param>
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
        if (!CreateNewMarkItem(markType, text[2..^2]))
            return false;

        if (markType is >= MARK_ITALIC and <= MARK_LINK)
            m_AnalyzeStack.Push(m_MarkItemList.Count - 1);
        return m_AnalyzeStack.Count <= MostLevels;
    }
}
