/// <summary>A piece of the text: a run of letters, or a code with all that is in it.</summary>
internal sealed class MarkItem : IPoolable
{
    /// <summary>Its place in the list of marks; 0 is the root.</summary>
    public int markId;
    public int markType;

    /// <summary>The mark that it is in.</summary>
    public int parentId;

    /// <summary>The letters of a run, or the argument of a code.</summary>
    public ReadOnlyMemory<char> value;

    /// <summary>Its first character in the display string.</summary>
    public int startIndex;

    /// <summary>Its last character in the display string.</summary>
    public int endIndex;

    public void Clean()
    {
        markId = markType = parentId = startIndex = endIndex = 0;
        value = default;
    }
}
