using Artwork;

namespace ContentBuilder.Tests;

public class FigureTests
{
    [Fact]
    public void Horses_StepWithHindLeg_ThenWithForelegOfSameSide()
    {
        string[] hooves = ["hindLeftEnd", "foreLeftEnd", "hindRightEnd", "foreRightEnd"];
        var rider = Build(new Rider());
        for (var i = 0; i < hooves.Length; i++)
            Assert.Equal(hooves[i], hooves.MaxBy(hoof => GetPosition(rider, "walk", (0.75f + i * 0.25f) % 1, hoof).Y));
    }

    [Theory]
    [InlineData("walk")]
    [InlineData("run")]
    public void People_SwingArm_WithOppositeLeg(string clip)
    {
        var archer = Build(new Archer());
        Assert.True(GetPosition(archer, clip, 0, "rightLegEnd").Z > GetPosition(archer, clip, 0, "leftLegEnd").Z);
        Assert.True(GetPosition(archer, clip, 0, "rightArmEnd").Z < GetPosition(archer, clip, 0, "leftArmEnd").Z);
    }

    [Fact]
    public void Armies_WalkWithoutSliding()
    {
        const float Speed = 3 / 1.3f;           // SPEED / FIGURE_SCALE in Party.lua
        Assert.Equal(Speed, GetGroundSpeed(Build(new Soldier()), "rightLegEnd"), 0.03f);
        Assert.Equal(Speed, GetGroundSpeed(Build(new Rider()), "hindLeftEnd"), 0.03f);
    }

    private static Figure Build(Figure figure)
    {
        figure.Build();
        return figure;
    }

    /// <summary>How fast the ground moves below a foot that is on it in the first half of the clip, in meters per second.</summary>
    private static float GetGroundSpeed(Figure figure, string foot) =>
        (GetPosition(figure, "walk", 0.2f, foot).Z - GetPosition(figure, "walk", 0.3f, foot).Z) / (0.1f * GetClip(figure, "walk").Seconds);

    private static FigureClip GetClip(Figure figure, string name) => figure.Clips.First(clip => clip.Name == name);

    private static Vector3 GetPosition(Figure figure, string clip, float time, string bone) =>
        figure.SamplePose(GetClip(figure, clip), time).GetTransform(figure.Bones.First(other => other.Name == bone)).Translation;
}
