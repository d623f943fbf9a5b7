namespace Platform.Tests.Maths;

public class QuaternionTests
{
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(0, 90, 30, 1, 0, 0)]
    public void Euler_AppliesRotations_InOrderZXY(float x, float y, float z, float expectedX, float expectedY, float expectedZ)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, Quaternion.Euler(x, y, z));

        Assert.True(Vector3.Distance(new Vector3(expectedX, expectedY, expectedZ), forward) < 1e-5f, forward.ToString());
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 200, 5)]
    [InlineData(90, 45, 0)]
    [InlineData(270, 300, 0)]
    public void ToEuler_ReturnsOriginalAngles(float x, float y, float z)
    {
        var angles = Quaternion.Euler(x, y, z).ToEuler();

        Assert.True(Vector3.Distance(new Vector3(x, y, z), angles) < 0.05f, angles.ToString());
    }

    [Fact]
    public void LookRotationAndFromTo_PointInRequestedDirection()
    {
        var direction = new Vector3(1, -2, 3).ToDirection();

        Assert.True(Vector3.Distance(direction, Vector3.Transform(Vector3.UnitZ, Quaternion.LookRotation(direction))) < 1e-5f);
        Assert.True(Vector3.Distance(direction, Vector3.Transform(Vector3.UnitX, Quaternion.FromTo(Vector3.UnitX, direction))) < 1e-5f);
        Assert.True(Vector3.Distance(-Vector3.UnitX, Vector3.Transform(Vector3.UnitX, Quaternion.FromTo(Vector3.UnitX, -Vector3.UnitX))) < 1e-5f);
        Assert.Equal(Quaternion.Identity, Quaternion.LookRotation(Vector3.Zero));
    }
}
