namespace Platform;

public partial class InputField
{
    private int _caretIndex;

    /// <summary>The other end of the selection. Equal to the caret if nothing is selected.</summary>
    private int _selectionAnchor;

    private string _composedText = "";

    private (int Start, int End) Selection => (Math.Min(_caretIndex, _selectionAnchor), Math.Max(_caretIndex, _selectionAnchor));

    protected override void StepControl(in FrameTime time)
    {
        // The key that has started editing isn't part of the text.
        if (!IsFocused || _focusedSinceFrame == Engine.Current.Clock.FrameCount)
            return;

        ProcessInput(Engine.Current.Input);
        BlinkCaret(time.UnscaledTime);
        UpdateInputMethodArea();
    }

    /// <summary>Handles keys and text in the order in which they were typed, since a slow frame may have many of both.</summary>
    private void ProcessInput(GameInput input)
    {
        var handledLength = 0;

        // While an input method is composing text, it handles the keys itself.
        var isComposing = input.CompositionText.Length > 0 || _composedText.Length > 0;
        foreach (ref readonly var stroke in isComposing ? default : input.KeyStrokes)
        {
            Insert(input.TypedText[handledLength..stroke.TextOffset]);
            handledLength = stroke.TextOffset;
            HandleKey(stroke);
            if (!IsFocused)
                return;
        }

        Insert(input.TypedText[handledLength..]);
        if (input.CompositionText == _composedText || ReadOnly)
            return;

        // As soon as an input method starts to compose text, the selection is replaced.
        if (_composedText.Length == 0)
            ReplaceRange(Selection.Start, Selection.End, "");
        _composedText = input.CompositionText;
        UpdateVisibleText();
    }

    private void HandleKey(in KeyStroke stroke)
    {
        if (stroke.HasControl)
        {
            HandleShortcut(stroke.Key);
            return;
        }

        var keepAnchor = stroke.HasShift;
        var (start, end) = Selection;
        var hasSelection = start < end && !keepAnchor;
        switch (stroke.Key)
        {
            case Key.Left:
                SetCaret(hasSelection ? start : GetPreviousIndex(_caretIndex), keepAnchor);
                break;
            case Key.Right:
                SetCaret(hasSelection ? end : GetNextIndex(_caretIndex), keepAnchor);
                break;
            case Key.Up:
                SetCaret(FindInAdjacentLine(-1), keepAnchor);
                break;
            case Key.Down:
                SetCaret(FindInAdjacentLine(1), keepAnchor);
                break;
            case Key.Home:
                SetCaret(_text.LastIndexOf('\n', Math.Max(0, _caretIndex - 1), Math.Max(0, _caretIndex)) + 1, keepAnchor);
                break;
            case Key.End:
                SetCaret(_text.IndexOf('\n', _caretIndex) is >= 0 and var lineEnd ? lineEnd : _text.Length, keepAnchor);
                break;
            case Key.Backspace:
                ReplaceRange(start < end ? start : GetPreviousIndex(_caretIndex), end, "");
                break;
            case Key.Delete:
                ReplaceRange(start, start < end ? end : GetNextIndex(_caretIndex), "");
                break;
            case Key.Return when LineType == InputLineType.MultiLineNewline:
                Insert("\n");
                break;
            // Repeats don't count, since the player may still hold the key that ended the previous edit.
            case Key.Return when !stroke.IsRepeat:
                Deactivate();
                break;
            case Key.Escape:
                Text = _textBeforeEdit;
                Deactivate();
                break;
        }
    }

    private void HandleShortcut(Key key)
    {
        var (start, end) = Selection;
        var window = Engine.Current.Window;
        switch (key)
        {
            case Key.A:
                _selectionAnchor = 0;
                SetCaret(_text.Length, keepAnchor: true);
                break;
            case Key.C or Key.X when start < end && !IsPassword:
                window.Clipboard = _text[start..end];
                if (key == Key.X)
                    ReplaceRange(start, end, "");
                break;
            case Key.V:
                var text = window.Clipboard;
                Insert(LineType == InputLineType.SingleLine ? JoinLines(text) : text.Replace("\r", "").Replace('\t', ' '));
                break;
        }
    }

    /// <summary>Puts spaces between the lines of a copied text, and between the cells of a copied table.</summary>
    private static string JoinLines(string text) => string.Join(' ', text.Split(['\t', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries));

    /// <summary>Replaces the selection with the typed text. Leaves out characters that aren't allowed or exceed the limit.</summary>
    private void Insert(string typed)
    {
        if (typed.Length == 0)
            return;

        var (start, end) = Selection;
        var inserted = new System.Text.StringBuilder(typed.Length);
        var available = CharacterLimit > 0 ? CharacterLimit - (_text.Length - (end - start)) : int.MaxValue;
        foreach (var character in typed)
        {
            if (inserted.Length >= available)
                break;

            var accepted = OnValidateInput?.Invoke($"{_text[..start]}{inserted}{_text[end..]}", start + inserted.Length, character) ?? character;
            if (accepted is '\n' ? LineType != InputLineType.SingleLine : accepted >= ' ')
                inserted.Append(accepted);
        }

        // The character limit must not split a surrogate pair.
        if (inserted.Length > 0 && char.IsHighSurrogate(inserted[^1]))
            inserted.Length--;
        ReplaceRange(start, end, inserted.ToString());
    }

    private void ReplaceRange(int start, int end, string replacement)
    {
        if (ReadOnly || (start == end && replacement.Length == 0))
            return;

        var text = string.Concat(_text.AsSpan(0, start), replacement, _text.AsSpan(end));
        _caretIndex = _selectionAnchor = start + replacement.Length;
        _caretShownSince = Engine.Current.Clock.UnscaledTime;
        SetText(text, notify: true);
        UpdateVisibleText();
    }

    private void SetCaret(int index, bool keepAnchor)
    {
        _caretIndex = Math.Clamp(index, 0, _text.Length);
        if (!keepAnchor)
            _selectionAnchor = _caretIndex;
        _caretShownSince = Engine.Current.Clock.UnscaledTime;
        UpdateVisibleText();
    }

    private int GetPreviousIndex(int index) =>
        index >= 2 && char.IsSurrogatePair(_text[index - 2], _text[index - 1]) ? index - 2 : Math.Max(0, index - 1);

    private int GetNextIndex(int index) =>
        index + 1 < _text.Length && char.IsSurrogatePair(_text[index], _text[index + 1]) ? index + 2 : Math.Min(_text.Length, index + 1);
}
