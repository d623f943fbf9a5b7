using static RichTextMarkupParser;

// Measures texts, and updates the objects over the laid-out text. The generator's lengths are in pixels.
public sealed partial class RichText
{
    /// <summary>Added to a code in <see cref="s_openCodes"/> after its argument. The text that follows counts toward the length.</summary>
    private const int ArgumentEndedOffset = 10;

    private const int ImagePoolSize = 20;
    private const int LinkPoolSize = 20;
    private const int UnderlinePoolSize = 20;
    private const int BadgePoolSize = 20;

    private static readonly Stack<int> s_openCodes = new();
    private static readonly ObjectPool<ImageItem> s_imagePool = new(ImagePoolSize);
    private static readonly ObjectPool<LinkItem> s_linkPool = new(LinkPoolSize);
    private static readonly ObjectPool<UnderlineItem> s_underlinePool = new(UnderlinePoolSize);
    private static readonly ObjectPool<CountryCodeItem> s_badgePool = new(BadgePoolSize);

    private float _placeholderWidth;
    private int _characterCount;
    private string _shownText = "";

    private ReadOnlySpan<TextCharacter> Characters => _textElement!.Generator.Characters;

    private ReadOnlySpan<TextLine> Lines => _textElement!.Generator.Lines;

    private float UnitsPerPixel => 1 / _textElement!.PixelsPerUnit;

    private TextSettings GenerationSettings => _textElement!.GetLayoutSettings(_textElement.UIRect.Rect.Size);

    /// <summary>
    /// Returns the length of a string, in which characters outside Latin-1, such as Chinese ones, count twice. Codes don't count, but their
    /// arguments do, except for those of colors, links and underlines.
    /// </summary>
    public static int SimpleCalcTextLength(string msg)
    {
        s_openCodes.Clear();
        var length = 0;
        var previous = '\0';
        var isInArgument = false;
        foreach (var character in msg)
        {
            if (previous == '#')
                length += ReadCodeLength(character, ref isInArgument);
            else if (character != '#' && (!s_openCodes.TryPeek(out var top) || top >= ArgumentEndedOffset))
                length += character > 'ÿ' ? 2 : 1;
            previous = character;
        }

        return length;
    }

    public static int[] SimpleCalcTextLengthArray(string[] msg) => Array.ConvertAll(msg, SimpleCalcTextLength);

    public static void CleanPool()
    {
        RichTextMarkupParser.CleanPool();
        s_imagePool.ClearPool();
        s_linkPool.ClearPool();
        s_underlinePool.ClearPool();
        s_badgePool.ClearPool();
    }

    /// <summary>Processes the character after a "#". Returns how much it adds to the length.</summary>
    private static int ReadCodeLength(char code, ref bool isInArgument)
    {
        var container = "clu".IndexOf(code) + 1;
        if (container > 0)
        {
            s_openCodes.Push(container);
            isInArgument = true;
        }
        else if (code == 'n' && isInArgument)
        {
            s_openCodes.Push(s_openCodes.Pop() + ArgumentEndedOffset);
            isInArgument = false;
        }

        return code == '#' ? 1 : 0;
    }

    private void MeasurePlaceholder()
    {
        if (_textElement != null)
            _placeholderWidth = _textElement.Generator.GetPreferredWidth($"{Placeholder}", GenerationSettings) * UnitsPerPixel;
    }

    /// <summary>Places all objects over the text, and shortens the text if it doesn't fit.</summary>
    private void RefreshExtraContents()
    {
        if (_textElement == null)
            return;

        // The whole text may fit by now.
        if (_shownText != _fullText)
            Show(_fullText);

        AnchorGroups();
        do
        {
            _textElement.Generator.LayOut(_shownText, GenerationSettings);
            _characterCount = _textElement.Generator.CharacterCount;
            PlaceImages();
            PlaceLinks();
            PlaceUnderlines();
            PlaceBadges();
        }
        while (RefreshEllipsis());
    }

    /// <summary>Finds the first character that takes up space, at or after the index. The characters of tags don't take up any.</summary>
    private bool TryGetNextValidCharPos(int index, out CharacterBounds bounds)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index++)
        {
            if (characters[index].Width != 0)
            {
                bounds = GetBounds(index);
                return true;
            }
        }

        bounds = default;
        return false;
    }

    /// <summary>Finds the last character that takes up space, at or before the index.</summary>
    private bool TryGetPrevValidCharPos(int index, out CharacterBounds bounds)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index--)
        {
            if (characters[index].Width != 0)
            {
                bounds = GetBounds(index);
                return true;
            }
        }

        bounds = default;
        return false;
    }

    private CharacterBounds GetBounds(int index)
    {
        ref readonly var character = ref Characters[index];
        var (left, top) = (character.CursorPosition.X, character.CursorPosition.Y);
        var height = Lines.IsEmpty ? _textElement!.FontSize : Lines[FindLineIndex(index)].Height;
        return new CharacterBounds(index, left, left + character.Width, top, top - height);
    }

    private int FindLineIndex(int characterIndex)
    {
        var lines = Lines;
        var (low, high) = (0, lines.Length - 1);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (lines[middle].FirstCharacter <= characterIndex)
                low = middle;
            else
                high = middle - 1;
        }

        return low;
    }

    private int GetLineEndIndex(int lineIndex) =>
        lineIndex + 1 < Lines.Length ? Lines[lineIndex + 1].FirstCharacter - 1 : _characterCount;

    /// <summary>Shortens the text if it doesn't fit. Returns whether it must be laid out again.</summary>
    private bool RefreshEllipsis()
    {
        var count = _characterCount;
        if (!autoEllipsis || count >= _shownText.Length)
            return false;

        var length = GetTruncatedLength(count, out var lastMark);
        while (lastMark > ROOT_ID && !HasCharacterBefore(length, _parser[lastMark]))
            lastMark--;
        if (lastMark <= ROOT_ID || length >= _shownText.Length)
            return false;

        var dots = Math.Min(length - 1, _parser[lastMark].endIndex);

        // Remove a surrogate pair as a whole.
        var end = dots > 0 && char.IsSurrogatePair(_shownText[dots - 1], _shownText[dots]) ? dots - 1 : dots;
        Show(string.Concat(_shownText.AsSpan(0, end), "…", _shownText.AsSpan(dots + 1, length - dots - 1)));
        return true;
    }

    /// <summary>Whether the mark has a character that the ellipsis can replace. Unknown codes may have none.</summary>
    private static bool HasCharacterBefore(int endIndex, MarkItem mark) =>
        mark.markType == MARK_NORMAL && !mark.value.IsEmpty && mark.startIndex < endIndex;

    /// <summary>Given how many characters fit, returns how many to keep, and the last mark to keep.</summary>
    private int GetTruncatedLength(int fittingLength, out int lastMarkId)
    {
        lastMarkId = 1;
        while (lastMarkId < _parser.Count && _parser[lastMarkId].endIndex < fittingLength)
            lastMarkId++;

        if (lastMarkId == _parser.Count)
            return _parser[--lastMarkId].endIndex;

        var mark = _parser[lastMarkId];
        if (mark.markType == MARK_NORMAL && mark.startIndex < fittingLength)
            return fittingLength;

        lastMarkId = Math.Max(1, lastMarkId - 1);
        return mark.startIndex;
    }

    private readonly record struct CharacterBounds(int Index, float Left, float Right, float Top, float Bottom);

    /// <summary>An object that covers a range of the laid-out text.</summary>
    private abstract class InlineItem : IPoolable
    {
        /// <summary>Whether at least part of the object is visible.</summary>
        public bool IsVisible;
        public int MarkId;
        public int StartIndex;
        public int EndIndex;
        public SceneObject? SceneObject;

        public virtual void Clean()
        {
            IsVisible = false;
            MarkId = StartIndex = EndIndex = 0;
            SceneObject = null;
        }
    }

    /// <summary>An image or an animated face.</summary>
    private sealed class ImageItem : InlineItem
    {
        public float Width;
        public float Height;
        public UIImageAnimationFace? Animation;

        public override void Clean()
        {
            base.Clean();
            Width = Height = 0;
            Animation = null;
        }
    }

    private sealed class LinkItem : InlineItem;

    private sealed class UnderlineItem : InlineItem
    {
        public float Width = DefaultUnderlineThickness;
        public Color Color = Color.White;

        public override void Clean()
        {
            base.Clean();
            Width = DefaultUnderlineThickness;
            Color = Color.White;
        }
    }

    /// <summary>A faction's badge.</summary>
    private sealed class CountryCodeItem : InlineItem
    {
        public float Size;

        public int FactionId;

        /// <summary>Shown instead of the faction's name.</summary>
        public string? CustomName;

        public override void Clean()
        {
            base.Clean();
            Size = FactionId = 0;
            CustomName = null;
        }
    }
}
