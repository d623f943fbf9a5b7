using System.Globalization;
using System.Text;

// Parses tags into a tree of marks, and converts the tree to the string that the generator lays out.
public sealed partial class TextPlus
{
    private const string DefaultAtlas = "Global_Common";
    private const string DefaultColor = "#fff";

    /// <summary>Text whose tags are nested more deeply is shown unparsed, because recursion could overflow the stack.</summary>
    private const int MaxNestingDepth = 500;

    /// <summary>Cleared before each use.</summary>
    private static readonly StringBuilder s_layoutTextBuilder = new();

    private readonly List<SpriteMark> _spriteMarks = [];
    private readonly List<TextureMark> _textureMarks = [];
    private readonly List<FaceMark> _faceMarks = [];
    private RootMark? _rootMark;
    private string _layoutText = "";
    private bool _hasValidTags;
    private bool _hasFaces;
    private bool _areImagesDirty;

    /// <summary>Shows the text unparsed.</summary>
    public void SetAsOriginalText()
    {
        _hasValidTags = false;
        _layoutText = _text;
    }

    private void ParseOriginalText()
    {
        _hasFaces = false;
        if (supportRichText)
        {
            CleanMarks();
            if (ParseRawText(_text, fontSize, out _rootMark))
            {
                _hasValidTags = true;
                UpdateLayoutText();
                return;
            }
        }

        SetAsOriginalText();
    }

    private void UpdateLayoutText()
    {
        var images = s_imageListsPool.Get();
        images.Sprites = _spriteMarks;
        images.Textures = _textureMarks;
        images.Faces = _faceMarks;
        _layoutText = Write(_rootMark!, images);
        s_imageListsPool.Release(images);

        _hasFaces = _faceMarks.Count > 0;
        MarkVerticesDirty();
        MarkLayoutDirty();
        _areImagesDirty = true;
    }

    private static string Write(RootMark root, ImageLists? images)
    {
        s_layoutTextBuilder.Clear();
        root.Write(s_layoutTextBuilder, images, null, null);
        return s_layoutTextBuilder.ToString();
    }

    /// <summary>Parses the tags. Returns false if they are invalid.</summary>
    private static bool ParseRawText(string text, int fontSize, out RootMark? rootMark)
    {
        rootMark = null;
        if (text.AsSpan().Count('<') != text.AsSpan().Count('>'))
            return false;

        rootMark = s_rootMarkPool.Get();
        if (TryParseMarks(text, fontSize, rootMark))
            return true;

        s_rootMarkPool.Release(rootMark);
        rootMark = null;
        return false;
    }

    private static bool TryParseMarks(string text, int fontSize, RootMark root)
    {
        BaseMark current = root;
        var level = 0;
        for (var pos = 0; pos < text.Length;)
        {
            if (text[pos] != '<')
            {
                var next = text.IndexOf('<', pos) is >= 0 and var tag ? tag : text.Length;
                current.AddChild(CreateTextMark(text, pos, next - 1));
                pos = next;
                continue;
            }

            var end = text.IndexOf('>', pos);
            if (end < 0)
                return false;

            if (text[pos + 1] == '/')
            {
                if (!IsMatchingClosingTag(current, text, pos, end))
                    return false;

                current = current.Parent!;
                level--;
            }
            else
            {
                if (CreateNewMark(text, pos + 1, end, fontSize, out var isLeaf) is not { } mark)
                    return false;

                current.AddChild(mark);
                if (!isLeaf)
                {
                    current = mark;
                    if (++level > MaxNestingDepth)
                        return false;
                }
            }

            pos = end + 1;
        }

        return current == root;
    }

    /// <param name="pos">Index of the first character.</param>
    /// <param name="endPos">Index of the last character.</param>
    private static TextMark CreateTextMark(string text, int pos, int endPos)
    {
        var mark = s_textMarkPool.Get();
        mark.Text = text[pos..(endPos + 1)];
        return mark;
    }

    /// <summary>Parses an opening tag, or returns null if it is unknown. Any name that begins like a known tag is accepted.</summary>
    /// <param name="pos">Index after the "&lt;".</param>
    /// <param name="endPos">Index of the "&gt;".</param>
    /// <param name="isLeaf">Whether the mark can't contain others.</param>
    private static BaseMark? CreateNewMark(string text, int pos, int endPos, int fontSize, out bool isLeaf)
    {
        var content = text.AsSpan(pos, endPos - pos);
        BaseMark? mark = content switch
        {
            _ when content.StartsWith("sprite") => s_spriteMarkPool.Get(),
            _ when content.StartsWith("texture") => s_textureMarkPool.Get(),
            _ when content.StartsWith("face") => s_faceMarkPool.Get(),
            _ when content.StartsWith("link") => s_linkMarkPool.Get(),
            _ when content.StartsWith('u') => s_underlineMarkPool.Get(),
            _ when content.StartsWith("color") => s_colorMarkPool.Get(),
            _ when content.StartsWith("size") => s_sizeMarkPool.Get(),
            _ when content.StartsWith('i') => s_italicMarkPool.Get(),
            _ when content.StartsWith('b') => s_boldMarkPool.Get(),
            _ => null,
        };
        isLeaf = mark is ImageMark;
        if (mark == null)
            return null;

        var attributes = GetMarkAttributes(content);
        for (var i = 0; i < attributes.Count; i += 2)
            mark.ApplyAttribute(attributes[i], attributes[i + 1]);
        ListPool<string>.Release(attributes);
        mark.ApplyDefaults(fontSize);
        return mark;
    }

    /// <summary>Whether a closing tag matches the innermost open mark.</summary>
    /// <param name="pos">Index of the "&lt;".</param>
    /// <param name="endPos">Index of the "&gt;".</param>
    private static bool IsMatchingClosingTag(BaseMark mark, string text, int pos, int endPos) => text.AsSpan((pos + 2)..endPos) switch
    {
        "link" => mark.MarkType == LinkMarkType,
        "u" => mark.MarkType == UnderlineMarkType,
        "color" => mark.MarkType == ColorMarkType,
        "size" => mark.MarkType == SizeMarkType,
        "i" => mark.MarkType == ItalicMarkType,
        "b" => mark.MarkType == BoldMarkType,
        _ => false,
    };

    /// <summary>
    /// Returns the attributes of a tag, written as name=value or name="value", as alternating keys and values. The caller must release the
    /// list.
    /// </summary>
    private static List<string> GetMarkAttributes(ReadOnlySpan<char> content)
    {
        var attributes = ListPool<string>.Get();
        while (content.IndexOf('=') is >= 0 and var equals)
        {
            var start = equals;
            while (start > 0 && IsWordCharacter(content[start - 1]))
                start--;

            var key = content[start..equals];
            content = content[(equals + 1)..];
            if (key.IsEmpty || ReadAttributeValue(ref content) is not { IsEmpty: false } value)
                continue;

            attributes.Add(key.ToString());
            attributes.Add(value.ToString());
        }

        return attributes;
    }

    /// <summary>Reads a value and removes it from the rest of the tag. Returns an empty span if there is none.</summary>
    private static ReadOnlySpan<char> ReadAttributeValue(ref ReadOnlySpan<char> rest)
    {
        // A value without quotes ends at a space or "/".
        var plain = rest.IndexOfAny('"', ' ', '/') is >= 0 and var end ? rest[..end] : rest;
        if (!plain.IsEmpty)
        {
            rest = rest[plain.Length..];
            return plain;
        }

        if (rest.IsEmpty || rest[0] != '"' || rest[1..].IndexOf('"') is not (> 0 and var length))
            return default;

        var quoted = rest.Slice(1, length);
        rest = rest[(length + 2)..];
        return quoted;
    }

    private static bool IsWordCharacter(char character) => char.IsLetterOrDigit(character) || character == '_';

    private static int ParseNumber(string value, int fallback) =>
        int.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : fallback;
}
