using System.Text.RegularExpressions;
using Artwork;

namespace ContentBuilder.Tests;

public partial class GroundAtlasTests
{
    [Fact]
    public void AtlasConstants_InShader_MatchAtlas()
    {
        var numbers = Constant().Matches(File.ReadAllText(Repository.Find("game/scene/GridScene/shader.assetbundle/Atlas.glsl")))
            .ToDictionary(static match => match.Groups[1].Value, static match => int.Parse(match.Groups[2].Value));
        var kinds = Enum.GetNames<Ground>().Where(numbers.ContainsKey).ToArray();

        Assert.Equal(new GroundAtlas().Width, numbers["TexturesPerRow"] * numbers["TexturePixels"]);
        Assert.NotEmpty(kinds);
        Assert.All(kinds, kind => Assert.Equal((int)Enum.Parse<Ground>(kind), numbers[kind]));
    }

    [GeneratedRegex(@"const \w+ (\w+) = (\d+)")]
    private static partial Regex Constant();
}
