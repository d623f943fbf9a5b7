namespace Artwork.Sounds;

/// <summary>The reverb of a quiet hall: a feedback delay network with eight lines.</summary>
internal static class ReverbFilter
{
    private const int DelayLineCount = 8;
    private const float FeedbackGain = 0.82f;
    private const float Damping = 0.35f;

    private static readonly int[] s_delayLengths = [1013, 1151, 1277, 1409, 1523, 1657, 1789, 1913];

    public static void AddTo(AudioBuffer buffer, float amount)
    {
        var lines = Array.ConvertAll(s_delayLengths, static length => new float[length]);
        var soft = new float[DelayLineCount];
        var (left, right) = (new float[buffer.Length], new float[buffer.Length]);
        for (var i = buffer.IsLoop ? -buffer.Length : 0; i < buffer.Length; i++)
        {
            var frame = (i + buffer.Length) % buffer.Length;
            var sum = 0f;
            for (var line = 0; line < DelayLineCount; line++)
            {
                soft[line] += (lines[line][GetIndex(i, line)] - soft[line]) * (1 - Damping);
                sum += soft[line];
            }

            // Each line gets feedback from all others. Even lines also get the left channel, and odd ones the right channel.
            for (var line = 0; line < DelayLineCount; line++)
            {
                var input = line % 2 == 0 ? buffer.Left[frame] : buffer.Right[frame];
                lines[line][GetIndex(i, line)] = input * 0.35f + (soft[line] - sum * 2 / DelayLineCount) * FeedbackGain;
            }

            if (i >= 0)
                (left[frame], right[frame]) = (soft[0] + soft[2] - soft[4] + soft[6], soft[1] + soft[3] - soft[5] + soft[7]);
        }

        for (var i = 0; i < buffer.Length; i++)
        {
            buffer.Left[i] += left[i] * amount;
            buffer.Right[i] += right[i] * amount;
        }
    }

    private static int GetIndex(int frame, int line) => (frame % s_delayLengths[line] + s_delayLengths[line]) % s_delayLengths[line];
}
