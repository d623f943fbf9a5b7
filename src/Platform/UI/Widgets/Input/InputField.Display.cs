namespace Platform;

public partial class InputField
{
    /// <summary>How long the blinking caret is visible, and then hidden, in seconds.</summary>
    private const float BlinkSeconds = 0.55f;

    private const char PasswordDot = '•';

    private readonly TextGenerator _fullLayout = new();
    [Saved]
    private InputCaret? _caretGraphic;
    private float _caretShownSince;
    private Rect? _inputMethodArea;
    private int _firstVisibleCharacter;

    /// <summary>Returns the index of the line that contains a character.</summary>
    internal static int FindLine(ReadOnlySpan<TextLine> lines, int character)
    {
        var line = lines.Length - 1;
        while (line > 0 && lines[line].FirstCharacter > character)
            line--;
        return Math.Max(0, line);
    }

    /// <summary>Displays the part of the text around the caret that fits.</summary>
    private void RefreshDisplay()
    {
        if (!IsCreated || TextComponent == null)
            return;

        var text = IsPassword ? new string(PasswordDot, _text.Length) : _text;
        if (_composedText.Length > 0 && IsFocused)
            text = text.Insert(_caret, _composedText);
        if (Placeholder != null)
            Placeholder.Enabled = text.Length == 0;

        var (first, end) = FindVisible(text);
        _firstVisibleCharacter = first;
        TextComponent.Content = VisibleText = text[first..end];
        if (_caretGraphic == null)
            _caretGraphic = InputCaret.Create(this);
        if (IsFocused)
            ShowCaret();
        else
            _caretGraphic.Clear();
    }

    private (int First, int End) FindVisible(string text)
    {
        var size = TextComponent!.UIRect.Rect.Size;
        if (size.X <= 0 || size.Y <= 0)
            return (0, text.Length);

        var isSingle = LineType == InputLineType.SingleLine;
        var settings = TextComponent.GetGenerationSettings(isSingle ? Vector2.Zero : size with { Y = 0 });
        _fullLayout.Populate(text, settings with { VerticalOverflow = VerticalOverflow.Overflow });
        var caret = IsFocused ? _caret + _composedText.Length : 0;
        return isSingle ? FindVisibleInLine(text.Length, caret, size.X * settings.ScaleFactor) : FindVisibleLines(text.Length, caret, size.Y * settings.ScaleFactor);
    }

    private (int First, int End) FindVisibleInLine(int length, int caret, float available)
    {
        var characters = _fullLayout.Characters;
        var first = Math.Min(_firstVisibleCharacter, caret);
        while (first < caret && characters[caret].CursorPosition.X - characters[first].CursorPosition.X > available)
            first++;

        // After text was deleted at the end, scrolls back to fill the field.
        while (first > 0 && characters[length].CursorPosition.X - characters[first - 1].CursorPosition.X <= available)
            first--;

        var end = first;
        while (end < length && characters[end + 1].CursorPosition.X - characters[first].CursorPosition.X <= available)
            end++;
        return (first, end);
    }

    private (int First, int End) FindVisibleLines(int length, int caret, float available)
    {
        var lines = _fullLayout.Lines;
        var caretLine = FindLine(lines, caret);
        var first = Math.Min(FindLine(lines, _firstVisibleCharacter), caretLine);
        while (first < caretLine && lines[first].Top - (lines[caretLine].Top - lines[caretLine].Height) > available + 1)
            first++;

        var last = caretLine;
        while (last + 1 < lines.Length && lines[first].Top - (lines[last + 1].Top - lines[last + 1].Height) <= available + 1)
            last++;
        return (lines[first].FirstCharacter, last + 1 < lines.Length ? lines[last + 1].FirstCharacter : length);
    }

    /// <summary>Returns the index of the character nearest to the pointer.</summary>
    private int FindCharacter(PointerEvent eventData)
    {
        if (TextComponent == null
            || !ScreenSpace.TryGetLocalPoint(TextComponent.UIRect, eventData.Position, eventData.PressCamera, out var point))
        {
            return _caret;
        }

        var layout = LayOutDisplayedText();
        return FindNearestCharacter(layout, point * TextComponent.PixelsPerUnit) + _firstVisibleCharacter;
    }

    private int FindNearestCharacter(TextGenerator layout, Vector2 pixel)
    {
        var lines = layout.Lines;
        var line = 0;
        while (line + 1 < lines.Length && pixel.Y < lines[line].Top - lines[line].Height)
            line++;

        var characters = layout.Characters;
        var last = line + 1 < lines.Length ? lines[line + 1].FirstCharacter - 1 : characters.Length - 1;
        var index = lines.Length == 0 ? 0 : lines[line].FirstCharacter;
        while (index < last && pixel.X > characters[index].CursorPosition.X + characters[index].Width / 2)
            index++;
        return index;
    }

    /// <summary>Returns the index of the character above or below the caret.</summary>
    private int FindInNextLine(int direction)
    {
        if (TextComponent == null || _fullLayout.Lines.Length < 2)
            return direction < 0 ? 0 : _text.Length;

        var lines = _fullLayout.Lines;
        var line = FindLine(lines, _caret) + direction;
        if (line < 0 || line >= lines.Length)
            return direction < 0 ? 0 : _text.Length;

        var target = new Vector2(_fullLayout.Characters[_caret].CursorPosition.X, lines[line].Top - lines[line].Height / 2f);
        return FindNearestCharacter(_fullLayout, target);
    }

    private TextGenerator LayOutDisplayedText()
    {
        var text = TextComponent!;
        text.Generator.Populate(text.Content, text.GetGenerationSettings(text.UIRect.Rect.Size));
        return text.Generator;
    }

    private void ShowCaret()
    {
        var layout = LayOutDisplayedText();
        var (start, end) = Selection;
        _caretGraphic!.Show(TextComponent!, layout, new InputSelection(
            Math.Max(0, start - _firstVisibleCharacter), end - _firstVisibleCharacter, _caret - _firstVisibleCharacter, _composedText.Length), SelectionColor);
        PlaceInputMethod();
    }

    /// <summary>Keeps the window of the system's input method at the caret, even if the field moves.</summary>
    private void PlaceInputMethod()
    {
        if (_caretGraphic == null)
            return;

        var area = _caretGraphic.GetCaretPixels();
        if (area == _inputMethodArea)
            return;

        _inputMethodArea = area;
        Engine.Current.Window.SetTextInput(area);
    }

    private void BlinkCaret(float now)
    {
        if (_caretGraphic != null)
            _caretGraphic.IsCaretVisible = (int)((now - _caretShownSince) / BlinkSeconds) % 2 == 0;
    }
}
