/// <summary>A node of parsed text: plain characters, or a code with its contents.</summary>
internal sealed class MarkItem : IPoolable
{
    /// <summary>Index in the list of marks; 0 is the root.</summary>
    public int markId;
    public int markType;

    /// <summary>ID of the mark that contains this one.</summary>
    public int parentId;

    /// <summary>The plain characters, or the code's arguments.</summary>
    public ReadOnlyMemory<char> value;

    /// <summary>Index of the mark's first character in the display string.</summary>
    public int startIndex;

    /// <summary>Index of the mark's last character in the display string.</summary>
    public int endIndex;

    public void Clean()
    {
        markId = markType = parentId = startIndex = endIndex = 0;
        value = default;
    }
}
