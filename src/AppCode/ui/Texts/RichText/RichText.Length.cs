// How long a text with codes is when it is shown, without laying it out.
public sealed partial class RichText
{
    /// <summary>What is added to an open code whose argument has ended.</summary>
    private const int InContent = 10;

    private static readonly Stack<int> s_openCodes = new();

    /// <summary>Counts 2 for Chinese letters and 1 for others. Of all codes, colours, links and underlines are known.</summary>
    public static int SimpleCalcTextLength(string msg)
    {
        s_openCodes.Clear();
        var length = 0;
        var previous = '\0';
        var isInArgument = false;
        foreach (var character in msg)
        {
            if (previous == '#')
                length += ReadCode(character, ref isInArgument);
            else if (character != '#' && (!s_openCodes.TryPeek(out var top) || top >= InContent))
                length += character > 'ÿ' ? 2 : 1;
            previous = character;
        }

        return length;
    }

    public static int[] SimpleCalcTextLengthArray(string[] msg) => Array.ConvertAll(msg, SimpleCalcTextLength);

    /// <summary>Takes the character after a "#"; tells how much it adds.</summary>
    private static int ReadCode(char code, ref bool isInArgument)
    {
        var container = "clu".IndexOf(code) + 1;
        if (container > 0)
        {
            s_openCodes.Push(container);
            isInArgument = true;
        }
        else if (code == 'n' && isInArgument)
        {
            s_openCodes.Push(s_openCodes.Pop() + InContent);
            isInArgument = false;
        }

        return code == '#' ? 1 : 0;
    }
}
