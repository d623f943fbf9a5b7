using GameEngine.CharaSLG;
using GameEngine.SceneNS;

namespace AppCode.Tests.armies;

public sealed class ForceMoveTests : ArmyTest
{
    [Fact]
    public void GoToPosition_ArrivesExactly_AndCallsBackOnce()
    {
        var army = AddSoldiers(1);
        army.setPos(new Vector3(0, 0, 0), Vector3.UnitZ);
        army.setMoveSpeedByTime(new Vector3(10, 0, 0), 2);
        Assert.Equal(5, army.getMoveSpeed());

        var arrivals = new List<object?>();
        army.goToPosition(new Vector3(10, 0, 0), arrivals.Add, null);
        Seconds(1);
        Assert.InRange(army.getPos().X, 4.7f, 5.3f);
        Assert.Empty(arrivals);
        Seconds(4);
        Assert.Equal([new Vector3(10, 0, 0)], arrivals);
        Assert.False(army.GetIsMoving());
        Assert.Equal(new Vector3(10, 0, 0), army.getObjTran()!.Position);
        Assert.InRange(Vector3.Dot(army.getObjTran()!.Forward, Vector3.UnitX), 0.999f, 1.001f);
    }

    [Fact]
    public void Army_FacesRequestedDirection()
    {
        var army = AddSoldiers(1);
        Seconds(0.1f);
        army.dirTo(Vector3.UnitX, false);
        Seconds(0.5f);
        Assert.True(AllFace(Vector3.UnitX));
        Assert.Equal(Quaternion.Identity, army.getRotate());
        army.setRotation(-Vector3.UnitX);
        Assert.True(AllFace(-Vector3.UnitX));
        army.LocalEulerAngles(new Vector3(0, 180, 0), true);
        Seconds(1);
        Assert.True(AllFace(-Vector3.UnitZ));

        // At the end of a march, soldiers walk to their new positions.
        var position = Units().First().LocalPosition;
        army.setStopMoveRotation(Vector3.UnitX, false);
        Assert.Equal(position, Units().First().LocalPosition);
        Seconds(3);
        Assert.True(AllFace(Vector3.UnitX));
        Assert.InRange(Vector3.Distance(position, Units().First().LocalPosition), 1, 5);

        static bool AllFace(Vector3 direction) => Units().All(unit => Vector3.Distance(direction, unit.Forward) < 0.01f);
    }

    [Fact]
    public void Soldiers_FaceDirectionsOfTheirFormationSlots()
    {
        var army = AddSoldiers(1, 4);
        foreach (var (i, slot) in GameEngine.GameData.CharaSLGForceDataMgr.instance.GetData(50)!.forms[0].Index())
            slot.unit_dir = new Vector3(0, i * 90, 0);
        army.SetUseUnitRotate(true);
        army.dirTo(Vector3.UnitX, true);
        Seconds(5);
        var before = DescribeDirections();
        army.setPos(Vector3.Zero, Vector3.Zero);
        Assert.Equal(DescribeDirections(), before);

        static string DescribeDirections() => string.Join(' ', Units().Select(static unit => unit.Forward.ToString("F1")));
    }

    [Fact]
    public void ChangeExtId_KeepsMarchDirection_WhileMarching()
    {
        var army = AddSoldiers(1);
        MakeTemplate(52, 8);
        army.goToPosition(new Vector3(50, 0, 0), null, null);
        army.changeExtID(52);
        Seconds(2);
        Assert.Equal(8, army.getLivingUnit());
        Assert.All(Units(), static unit => Assert.InRange(unit.Forward.X, 0.99f, 1.01f));
    }

    [Fact]
    public void ChangeExtId_KeepsRotation_WhenSoldiersFaceElsewhere()
    {
        var army = AddSoldiers(1);
        MakeTemplate(52, 8);
        Seconds(1);
        army.dirTo(-Vector3.UnitZ, false);
        Seconds(2);
        var before = army.getRotate();
        army.changeExtID(52);
        Seconds(2);
        Assert.Equal(before, army.getRotate());
    }

    [Fact]
    public void SoldiersOfASlowArmy_KeepWalking()
    {
        var army = AddSoldiers(1);
        army.setPos(Vector3.Zero, Vector3.UnitX);
        army.setMoveSpeed(0.05f);
        army.goToPosition(new Vector3(50, 0, 0), null, null);
        Seconds(5);
        for (var i = 0; i < 50; i++)
        {
            var before = Units().Select(static unit => unit.LocalPosition.X).ToArray();
            Seconds(0.05f);
            Assert.All(Units().Zip(before), static pair => Assert.InRange(pair.First.LocalPosition.X - pair.Second, 0.001f, 0.01f));
        }
    }

    [Theory]
    [InlineData(0.4f, 60)]
    [InlineData(0.001f, 2)]
    public void SlowArmy_ArrivesInTime_FarFromOrigin(float distance, float time)
    {
        var army = AddSoldiers(1);
        army.setPos(new Vector3(6000, 0, 3000), Vector3.UnitX);
        var goal = army.getPos() + new Vector3(distance, 0, distance);
        army.setMoveSpeedByTime(goal, time);
        army.goToPosition(goal, null, null);
        var frames = 0;
        for (; army.GetIsMoving() && frames < 100_000; frames++)
            army.MgrUpdate(1 / 60f);
        Assert.InRange(frames / 60f, time * 0.8f, time * 1.2f);
    }

    /// <param name="step">The distance to the new goal. With 0, the armies keep marching to the old goal, without speed.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.01f)]
    public void Soldiers_ReachFormation_WhenArmySpeedDropsToZero(float step)
    {
        CharaSLGForce[] armies = [AddSoldiers(1), Armies.AddComplexForce(2, [Model], [[.. Enumerable.Repeat(10, 11)]], 0, 50, false, false)!];
        foreach (var army in armies)
            army.goToPosition(new Vector3(50, 0, 0), null, null);
        Seconds(2);
        foreach (var army in armies)
        {
            var goal = army.getPos() + new Vector3(step, 0, 0);
            army.setMoveSpeedByTime(goal, 1);
            if (step > 0)
                army.goToPosition(goal, null, null);
        }

        Seconds(4);
        Assert.All(armies, army => Assert.Equal(step == 0, army.GetIsMoving()));

        // The soldiers have reached their positions in the formation.
        var positions = Units().Select(static unit => unit.LocalPosition).ToArray();
        foreach (var army in armies)
            army.setUnitPos(true, true);
        Assert.All(Units().Zip(positions),
            static pair => Assert.InRange(Vector3.Distance(pair.First.LocalPosition, pair.Second), 0, 0.15f));
    }

    [Fact]
    public void ArrivalCallbacks_CanThrowAndChangeArmies()
    {
        var (first, second, third) = (AddSoldiers(1), AddSoldiers(2), AddSoldiers(3));
        first.goToPosition(Vector3.UnitX, _ => Armies.RemoveForce(1), null);
        second.goToPosition(Vector3.UnitX, _ => throw new InvalidOperationException("script error"), null);
        third.setMoveSpeedByTime(Vector3.UnitX, 0);
        third.goToPosition(Vector3.UnitX, _ => AddSoldiers(4), null);
        Seconds(1);

        Assert.Null(Armies.GetForce(1));
        Assert.False(second.GetIsMoving());
        Assert.Equal(1, _game.Messages.Count(message => message.Text.Contains("script error")));
        Assert.Equal(Vector3.UnitX, third.getPos());
        Assert.Equal(3, Armies.GetForceCnt());
    }

    [Fact]
    public void Armies_RevealFog_OrAreHiddenByIt()
    {
        var (viewer, hider, confused) = (AddSoldiers(1), AddSoldiers(2), AddSoldiers(3));
        viewer.SetFOWType(FOW_BINDTYPE.Viewer);
        viewer.SetFOWViewrRange(10, 12);
        hider.SetFOWType(FOW_BINDTYPE.Hider);
        confused.SetFOWType((FOW_BINDTYPE)7);
        FOWManager.instance.textureBlendTime = 0;
        FOWManager.instance.BeginFOW();
        Assert.True(IsSeenAt(5));
        Assert.False(IsSeenAt(60));
        viewer.setPos(new Vector3(60, 0, 0), Vector3.UnitZ);
        Assert.True(IsSeenAt(60));

        viewer.SetFOWActiveState(false);
        Assert.False(IsSeenAt(60));
        viewer.SetFOWActiveState(true);
        Assert.True(IsSeenAt(60));
        Armies.RemoveForce(1);
        Assert.False(IsSeenAt(60));

        // Ending the fog doesn't change the visibility.
        FOWManager.instance.EndFOW();
        Seconds(0.15f);
        Assert.False(hider.GetVisible());

        bool IsSeenAt(float x)
        {
            hider.setPos(new Vector3(x, 0, 0), Vector3.UnitZ);
            Seconds(0.15f);

            // Each fog update shows the result of the previous one, so run two.
            for (var i = 0; i < 2; i++)
                FOWManager.instance.enable_fow = true;
            Seconds(0.15f);
            return hider.GetVisible();
        }
    }

    [Fact]
    public void SetForceOnGround_PlacesArmyAtTerrainHeight()
    {
        new SceneObject("hill") { Layer = Layers.IndexOf("Ground") }.AddComponent<BoxCollider>().Size = new Vector3(10, 6, 10);
        var army = AddSoldiers(1);
        army.SetForceOnGround();
        army.setPos(Vector3.UnitX, Vector3.UnitZ);
        Assert.Equal(3, army.getPos().Y);
    }

    [Fact]
    public void AttackingArmies_ReserveAndReleaseSquares()
    {
        Armies.EnableRepulsion(true);
        var armies = Enumerable.Range(1, 3).Select(uid => AddSoldiers(uid)).ToArray();
        foreach (var army in armies)
            army.changeFormType(FORM_TYPE.FORM_ATTACK);

        var target = new Vector3(1, 0, 1);
        var destinations = armies.Select(army => army.CheckDestRepulsion(target)).ToArray();
        Assert.Equal(3, destinations.Distinct().Count());
        Assert.Equal(destinations[1], armies[1].CheckDestRepulsion(target));

        foreach (var (army, destination) in armies.Zip(destinations))
            army.goToPosition(destination, null, null);
        Seconds(5);
        Assert.All(destinations, static destination => Assert.Equal(100, ValueAt(destination)));
        armies[2].setPos(new Vector3(100, 0, 100), Vector3.Zero);
        armies[2].stopMove();
        Assert.Equal((0, 100), (ValueAt(destinations[2]), ValueAt(new Vector3(100, 0, 100))));
        Armies.RemoveForce(1);
        Assert.Equal(0, ValueAt(destinations[0]));

        // Enabling the repulsion again releases all squares.
        Armies.EnableRepulsion(true);
        Assert.Equal(0, ValueAt(destinations[1]));
        RepulsionMoveHelper.AddRCValue(RepulsionMoveHelper.GetRC(destinations[1]), 100);
        Armies.RemoveForce(2);
        Assert.Equal(100, ValueAt(destinations[1]));
        Armies.EnableRepulsion(false);

        static int ValueAt(Vector3 destination) => RepulsionMoveHelper.GetRCValue(RepulsionMoveHelper.GetRC(destination));
    }

    [Theory]
    [InlineData(5005, 8, 4006)]
    [InlineData(5005, 9, 5006)]
    [InlineData(7007, 8, 7007)]
    public void GetMinRCUID_ReturnsNextFreeSquare_WhenSquareIsOccupied(int square, long uid, int expected)
    {
        RepulsionMoveHelper.ClearRCValue();
        RepulsionMoveHelper.AddRCValue(5005, 100);
        Assert.Equal(expected, RepulsionMoveHelper.GetMinRCUID(square, uid));
        Assert.Equal(new Vector3(-491, 0, -491), RepulsionMoveHelper.GetRCPos(RepulsionMoveHelper.GetRC(new Vector3(-494, 0, -494))));
    }
}
