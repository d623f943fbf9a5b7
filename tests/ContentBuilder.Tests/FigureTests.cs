using Artwork;

namespace ContentBuilder.Tests;

public class FigureTests
{
    [Theory]
    [InlineData("walk")]
    [InlineData("run")]
    public void People_SwingArm_WithOppositeLeg(string clip)
    {
        var archer = Build(new Archer());
        Assert.True(GetPosition(archer, clip, 0, "rightLegEnd").Z > GetPosition(archer, clip, 0, "leftLegEnd").Z);
        Assert.True(GetPosition(archer, clip, 0, "rightArmEnd").Z < GetPosition(archer, clip, 0, "leftArmEnd").Z);
    }

    private static Figure Build(Figure figure)
    {
        figure.Build();
        return figure;
    }

    private static FigureClip GetClip(Figure figure, string name) => figure.Clips.First(clip => clip.Name == name);

    private static Vector3 GetPosition(Figure figure, string clip, float time, string bone) =>
        figure.SamplePose(GetClip(figure, clip), time).GetTransform(figure.Bones.First(other => other.Name == bone)).Translation;
}
