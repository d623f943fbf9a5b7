using System.Globalization;
using System.Text;
using static RichTextMarkupParser;

// Converts the marks to the string that the text element shows. The string reserves space for the objects over the text.
public sealed partial class RichText
{
    private const float DefaultUnderlineThickness = 1;
    private const float DefaultBadgeSize = 36;

    /// <summary>
    /// Maximum size of images and badges, in UI units. Larger ones would need too many characters to reserve their space.
    /// </summary>
    private const float MaxImageSize = 1000;

    /// <summary>Invisible character that reserves space.</summary>
    private const char Placeholder = '|';
    private const string CommonAtlas = "Global_Common";

    private static readonly Dictionary<string, string> s_spriteNamesByCode = [];
    private static readonly Dictionary<string, string> s_colorsByCode = [];
    private static readonly Dictionary<string, string>.AlternateLookup<ReadOnlySpan<char>> s_spriteNameLookup =
        s_spriteNamesByCode.GetAlternateLookup<ReadOnlySpan<char>>();

    private static readonly Dictionary<string, string>.AlternateLookup<ReadOnlySpan<char>> s_colorLookup =
        s_colorsByCode.GetAlternateLookup<ReadOnlySpan<char>>();

    private readonly StringBuilder _displayTextBuilder = new();
    private readonly List<ImageItem> _images = [];
    private readonly List<LinkItem> _links = [];
    private readonly List<UnderlineItem> _underlines = [];
    private readonly List<CountryCodeItem> _badges = [];
    private int _emojiCount;

    /// <summary>The complete display string. The text element may show a shortened one.</summary>
    private string _fullText = "";

    /// <summary>Sets the images that "#" codes can show. The table maps their names to sprites of the common atlas.</summary>
    public static void InitImageCodeDict(ILuaTable table) => CodeTableReader.Fill(s_spriteNamesByCode, table);

    /// <summary>Sets the colors that "#" codes can use by name.</summary>
    public static void InitColorCodeDict(ILuaTable table) => CodeTableReader.Fill(s_colorsByCode, table);

    private void GenerateDisplayContent()
    {
        WriteMark(ROOT_ID);

        // Keep the existing string if the text is the same.
        if (!_displayTextBuilder.Equals(_fullText.AsSpan()))
            _fullText = _displayTextBuilder.ToString();
        Show(_fullText);
    }

    /// <summary>Writes a mark with its contents. Returns the ID of the next mark.</summary>
    private int WriteMark(int markId)
    {
        var mark = _parser[markId];
        mark.startIndex = _displayTextBuilder.Length;
        Open(mark);

        var next = markId + 1;
        while (next < _parser.Count && _parser[next].parentId == markId)
            next = WriteMark(next);

        mark.endIndex = _displayTextBuilder.Length - 1;
        Close(mark);
        return next;
    }

    private void Open(MarkItem mark)
    {
        switch (mark.markType)
        {
            case MARK_NORMAL:
                _displayTextBuilder.Append(mark.value);
                break;
            case MARK_ITALIC:
                _displayTextBuilder.Append("<i>");
                break;
            case MARK_BOLD:
                _displayTextBuilder.Append("<b>");
                break;
            case MARK_SIZE:
                _displayTextBuilder.Append("<size=").Append(mark.value).Append('>');
                break;
            case MARK_COLOR:
                _displayTextBuilder.Append("<color=").Append(GetColorString(mark.value.Span)).Append('>');
                break;
            case MARK_PHOTO or MARK_FACE:
                AddImage(mark);
                break;
            case MARK_COUNTRYCODE:
                AddBadge(mark);
                break;
        }
    }

    private void Close(MarkItem mark)
    {
        switch (mark.markType)
        {
            case MARK_ITALIC:
                _displayTextBuilder.Append("</i>");
                break;
            case MARK_BOLD:
                _displayTextBuilder.Append("</b>");
                break;
            case MARK_SIZE:
                _displayTextBuilder.Append("</size>");
                break;
            case MARK_COLOR:
                _displayTextBuilder.Append("</color>");
                break;
            case MARK_UNDERLINE:
                AddUnderline(mark);
                break;
            case MARK_LINK:
                Add(_links, s_linkPool, mark);
                break;
        }
    }

    private void AddImage(MarkItem mark)
    {
        if (!GetSpriteParams(mark.markType, mark.value.Span, out var width, out var height, out var placeholderCount))
        {
            GameConsole.Warn($"RichText load sprite failed, marktype {mark.markType} spriteCode {mark.value}");
            return;
        }

        ReserveSpace(placeholderCount);
        var item = Add(_images, s_imagePool, mark);
        (item.Width, item.Height) = (width, height);
        if (mark.markType == MARK_FACE)
            _emojiCount++;
    }

    private void AddBadge(MarkItem mark)
    {
        var value = mark.value.Span;
        var id = GetArgument(value, 0);
        var size = GetArgument(value, 1);
        var cid = 0;
        if (!id.IsEmpty && !int.TryParse(id, CultureInfo.InvariantCulture, out cid))
        {
            GameConsole.Warn($"RichText wrong country code id {id}");
            _displayTextBuilder.Append(id);
            return;
        }

        var side = size.IsEmpty ? DefaultBadgeSize : Math.Min(ParseNumber(size) ?? 0, MaxImageSize);
        ReserveSpace(CountPlaceholders(side * 5 / 6));
        var item = Add(_badges, s_badgePool, mark);
        item.FactionId = cid;
        item.Size = side;
        item.CustomName = GetArgument(value, 2) is { IsEmpty: false } text ? text.ToString() : null;
    }

    private void AddUnderline(MarkItem mark)
    {
        var item = Add(_underlines, s_underlinePool, mark);
        item.Color = TextElement.Color;
        var value = mark.value.Span;
        if (GetArgument(value, 0) is { IsEmpty: false } code)
            item.Color = HtmlColor.TryParse(GetColorString(code), out var color) ? color : default(Color);
        if (value.Contains(','))
            item.Width = ParseNumber(GetArgument(value, 1)) ?? 0;
    }

    /// <summary>Adds an item that covers everything the mark has written so far.</summary>
    private T Add<T>(List<T> items, ObjectPool<T> pool, MarkItem mark) where T : InlineItem, new()
    {
        var item = pool.Get();
        item.MarkId = mark.markId;
        item.StartIndex = mark.startIndex;
        item.EndIndex = _displayTextBuilder.Length - 1;
        items.Add(item);
        return item;
    }

    private void ReserveSpace(int placeholderCount) =>
        _displayTextBuilder.Append("<color=#ffffff00>").Append(Placeholder, placeholderCount).Append("</color>");

    private int CountPlaceholders(float width) =>
        width > 0 && _placeholderWidth > 0 ? (int)MathF.Ceiling(width / _placeholderWidth) : 0;

    /// <summary>Returns the color for a code. An unknown code is returned as it is, because it may be a color itself.</summary>
    private static ReadOnlySpan<char> GetColorString(ReadOnlySpan<char> code) =>
        s_colorLookup.TryGetValue(code, out var color) ? color : code;

    private static Sprite? GetSprite(int markType, ReadOnlySpan<char> code) => markType switch
    {
        MARK_FACE => UIImageAnimationFace.GetFrame(code, 1),
        MARK_PHOTO when s_spriteNameLookup.TryGetValue(code, out var name) => USpriteMgr.Instance.GetSprite(CommonAtlas, name),
        _ => null,
    };

    /// <summary>Determines an image's size in the text. Returns false if the image doesn't exist.</summary>
    private bool GetSpriteParams(
        int markType, ReadOnlySpan<char> paramsString, out float width, out float height, out int placeholderCount)
    {
        (width, height, placeholderCount) = (0, 0, 0);
        var sprite = GetSprite(markType, GetArgument(paramsString, 0));
        if (sprite == null)
            return false;

        var spriteSize = sprite.Rect.Size;
        height = ParseNumber(GetArgument(paramsString, 1)) ?? TextElement.FontSize;
        if (height == 0)
            height = spriteSize.Y;
        height = Math.Abs(height);
        width = Math.Abs(spriteSize.X * height / spriteSize.Y);

        var scale = Math.Min(1, MaxImageSize / Math.Max(width, height));
        (width, height) = (width * scale, height * scale);
        placeholderCount = CountPlaceholders(width);
        return true;
    }

    /// <summary>Returns one of the comma-separated arguments, or an empty span if there are fewer.</summary>
    private static ReadOnlySpan<char> GetArgument(ReadOnlySpan<char> arguments, int index)
    {
        foreach (var range in arguments.Split(','))
        {
            if (index-- == 0)
                return arguments[range];
        }

        return default;
    }

    private static float? ParseNumber(ReadOnlySpan<char> text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : null;
}
