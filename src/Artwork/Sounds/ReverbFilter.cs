namespace Artwork.Sounds;

/// <summary>The reverb of a quiet hall: a feedback delay network with eight lines.</summary>
internal static class ReverbFilter
{
    private const int LineCount = 8;
    private const float Decay = 0.82f;
    private const float Damping = 0.35f;

    private static readonly int[] s_delayLengths = [1013, 1151, 1277, 1409, 1523, 1657, 1789, 1913];

    public static void AddTo(AudioBuffer wave, float amount)
    {
        var lines = Array.ConvertAll(s_delayLengths, static length => new float[length]);
        var soft = new float[LineCount];
        var (left, right) = (new float[wave.Length], new float[wave.Length]);
        for (var i = wave.Loops ? -wave.Length : 0; i < wave.Length; i++)
        {
            var frame = (i + wave.Length) % wave.Length;
            var sum = 0f;
            for (var line = 0; line < LineCount; line++)
            {
                soft[line] += (lines[line][GetIndex(i, line)] - soft[line]) * (1 - Damping);
                sum += soft[line];
            }

            // Each line gets feedback from all others. Even lines also get the left channel, and odd ones the right channel.
            for (var line = 0; line < LineCount; line++)
            {
                var input = line % 2 == 0 ? wave.Left[frame] : wave.Right[frame];
                lines[line][GetIndex(i, line)] = input * 0.35f + (soft[line] - sum * 2 / LineCount) * Decay;
            }

            if (i >= 0)
                (left[frame], right[frame]) = (soft[0] + soft[2] - soft[4] + soft[6], soft[1] + soft[3] - soft[5] + soft[7]);
        }

        for (var i = 0; i < wave.Length; i++)
        {
            wave.Left[i] += left[i] * amount;
            wave.Right[i] += right[i] * amount;
        }
    }

    private static int GetIndex(int frame, int line) => (frame % s_delayLengths[line] + s_delayLengths[line]) % s_delayLengths[line];
}
