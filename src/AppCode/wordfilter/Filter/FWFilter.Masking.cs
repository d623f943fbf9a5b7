using System.Buffers;
using System.Text;

namespace WordFilter;

// Masking. Each character of the searched text gets the number of the match that masks it, or one of the constants below.
internal sealed partial class FWFilter
{
    private const int NoMatch = 0;
    private const int AllowedCharacter = -1;

    /// <summary>
    /// Masks the forbidden parts of the input. A replacement string replaces each match as a whole; without one, each character of a match
    /// is replaced. All other characters remain as typed.
    /// </summary>
    public string? ReplaceForbidden(string? input, char replaceChar, string? replaceString, bool useRegices)
    {
        if (string.IsNullOrEmpty(input))
            return input;

        _lock.EnterReadLock();
        try
        {
            if (replaceString == null && !(UseWhiteWords && _whiteWords != null)
                && MaskIfSameLength(input, replaceChar, useRegices) is { } masked)
                return masked;
            if ((UseConvert ? IsForbiddenConvert(input, useRegices) : IsForbiddenNotConvert(input, useRegices)) == null)
                return input;

            return UseConvert
                ? ReplaceForbiddenConvert(input, replaceChar, replaceString, useRegices)
                : ReplaceForbiddenNotConvert(input, replaceChar, replaceString, useRegices);
        }
        finally
        {
            _lock.ExitReadLock();
        }
    }

    /// <summary>Masks the input if its normalized form has the same length. Otherwise returns null.</summary>
    private string? MaskIfSameLength(string input, char replaceChar, bool useRegices)
    {
        var buffer = UseConvert ? ArrayPool<char>.Shared.Rent(input.Length * 2) : null;
        try
        {
            ReadOnlySpan<char> normalized = input;
            if (buffer != null)
            {
                if (!TextNormalizer.TryNormalizeKeepingLength(input, TextNormalizer.GetReplacementTable(true, true), buffer))
                    return null;
                normalized = buffer.AsSpan(0, input.Length);
            }

            var ranges = FindForbiddenRanges(normalized);
            if (useRegices)
                ranges = FindPatternMatches(normalized, ranges);

            if (buffer != null && _blackWords?.StartFilter is { HasSingleCharacterWords: true })
            {
                for (var i = 0; i < input.Length; i++)
                {
                    if (SearchNextBlackCharacter(input[i]))
                        (ranges ??= []).Add(new FWRange(i, 1));
                }
            }

            return ranges == null ? input : string.Create(input.Length, (input, ranges, replaceChar), static (result, state) =>
            {
                state.input.CopyTo(result);
                foreach (var range in state.ranges)
                    result.Slice(range.start, range.length).Fill(state.replaceChar);
            });
        }
        finally
        {
            if (buffer != null)
                ArrayPool<char>.Shared.Return(buffer);
        }
    }

    private string ReplaceForbiddenNotConvert(string input, char replaceChar, string? replaceString, bool useRegices)
    {
        var matchNumbers = GetMatchNumbers(input, useRegices);
        var result = new StringBuilder(input.Length);
        for (var i = 0; i < input.Length; i++)
        {
            if (matchNumbers[i] <= NoMatch)
                result.Append(input[i]);
            else if (replaceString == null)
                result.Append(replaceChar);
            else if (IsMatchStart(matchNumbers, i))
                result.Append(replaceString);
        }

        return result.ToString();
    }

    private string ReplaceForbiddenConvert(string input, char replaceChar, string? replaceString, bool useRegices)
    {
        var characters = GetFWCharacters(input);
        var (converted, originalMap) = NormalizeCharacters(characters);
        var matchNumbers = GetMatchNumbers(converted, useRegices);
        MaskSingleCharacters(characters, matchNumbers, originalMap);

        foreach (ref var character in characters.AsSpan())
            character.isBlack = false;
        for (var i = 0; i < matchNumbers.Length; i++)
            characters[originalMap[i]].isBlack |= matchNumbers[i] > NoMatch;

        return replaceString == null
            ? string.Create(input.Length, (characters, replaceChar), static (result, state) =>
            {
                for (var i = 0; i < result.Length; i++)
                    result[i] = state.characters[i].isBlack ? state.replaceChar : state.characters[i].character;
            })
            : GetReplacedStringConvert(characters, replaceString, matchNumbers, originalMap);
    }

    /// <summary>Returns, for each character, the number (from 1) of the match that masks it, or one of the constants above.</summary>
    private int[] GetMatchNumbers(ReadOnlySpan<char> input, bool useRegices)
    {
        var ranges = FindForbiddenRanges(input);
        byte[]? flags = null;
        if (UseWhiteWords && _whiteWords != null)
            ranges = RebuildFWRangeForWhiteWords(input, ranges, out flags);

        if (useRegices)
            ranges = FindPatternMatches(input, ranges);

        var matchNumbers = new int[input.Length];
        for (var i = 0; i < ranges?.Count; i++)
            matchNumbers.AsSpan(ranges[i].start, ranges[i].length).Fill(i + 1);

        for (var i = 0; i < flags?.Length; i++)
        {
            if (flags[i] == AllowedFlag)
                matchNumbers[i] = AllowedCharacter;
        }

        return matchNumbers;
    }

    private FWCharacter[] GetFWCharacters(string input)
    {
        var characters = new FWCharacter[input.Length];
        for (var i = 0; i < input.Length; i++)
        {
            var isBlack = SearchNextBlackCharacter(input[i]);
            characters[i] = new FWCharacter
            {
                character = input[i],
                replace = CharacterToNormalString(input[i]),
                isBlack = isBlack,
                isWhite = isBlack && UseWhiteWords && SearchNextWhiteCharacter(input[i]),
            };
        }

        return characters;
    }

    /// <summary>Returns the normalized text, and the original index of each of its characters.</summary>
    private static (string Converted, int[] OriginalMap) NormalizeCharacters(FWCharacter[] characters)
    {
        var converted = new StringBuilder(characters.Length);
        var originalMap = new List<int>(characters.Length);
        for (var i = 0; i < characters.Length; i++)
        {
            if (characters[i].replace == null)
                converted.Append(characters[i].character);
            else
                converted.Append(characters[i].replace);

            while (originalMap.Count < converted.Length)
                originalMap.Add(i);
        }

        return (converted.ToString(), [.. originalMap]);
    }

    /// <summary>
    /// Masks characters that are forbidden on their own, each as a separate match. Unmasks those that are also allowed on their own.
    /// </summary>
    private static void MaskSingleCharacters(FWCharacter[] characters, int[] matchNumbers, int[] originalMap)
    {
        var firstNumber = 1 + Math.Max(matchNumbers.Max(), NoMatch);
        for (var i = 0; i < matchNumbers.Length; i++)
        {
            var original = originalMap[i];
            if (characters[original].isWhite)
                matchNumbers[i] = NoMatch;
            else if (characters[original].isBlack && matchNumbers[i] == NoMatch)
                matchNumbers[i] = firstNumber + original;
        }
    }

    private static string GetReplacedStringConvert(
        FWCharacter[] characters, string replaceString, int[] matchNumbers, int[] originalMap)
    {
        var result = new StringBuilder(characters.Length);
        for (var i = 0; i < matchNumbers.Length; i++)
        {
            var original = originalMap[i];
            var isWritten = i > 0 && originalMap[i - 1] == original;
            if (matchNumbers[i] > NoMatch)
            {
                if (IsMatchStart(matchNumbers, i))
                    result.Append(replaceString);
            }
            else if (!characters[original].isBlack && !isWritten)
            {
                result.Append(characters[original].character);
            }
        }

        return result.ToString();
    }

    private static bool IsMatchStart(int[] matchNumbers, int index) => index == 0 || matchNumbers[index - 1] != matchNumbers[index];
}

/// <summary>A character of the text that is being masked.</summary>
internal struct FWCharacter
{
    /// <summary>The original character.</summary>
    public char character;

    /// <summary>The normalized form; null if the character stays the same.</summary>
    public string? replace;

    /// <summary>Whether the character alone is a forbidden word. After the search, whether the character is masked.</summary>
    public bool isBlack;

    /// <summary>Whether the character alone is both forbidden and allowed.</summary>
    public bool isWhite;
}
