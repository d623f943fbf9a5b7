// Estimates the length of a string with "#" codes without laying it out.
public sealed partial class RichText
{
    /// <summary>Added to an open code on the stack when its argument has ended.</summary>
    private const int ContentOffset = 10;

    private static readonly Stack<int> s_openCodes = new();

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
                length += ReadCode(character, ref isInArgument);
            else if (character != '#' && (!s_openCodes.TryPeek(out var top) || top >= ContentOffset))
                length += character > 'ÿ' ? 2 : 1;
            previous = character;
        }

        return length;
    }

    public static int[] SimpleCalcTextLengthArray(string[] msg) => Array.ConvertAll(msg, SimpleCalcTextLength);

    /// <summary>Processes the character after a "#". Returns how much it adds to the length.</summary>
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
            s_openCodes.Push(s_openCodes.Pop() + ContentOffset);
            isInArgument = false;
        }

        return code == '#' ? 1 : 0;
    }
}
