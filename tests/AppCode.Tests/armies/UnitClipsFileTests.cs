using AppCode.Tests.resources;
using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace AppCode.Tests.armies;

public sealed class UnitClipsFileTests : ResTest
{
    /// <param name="count">The number of models that the file claims to have. It contains two.</param>
    /// <param name="missingBytes">The number of bytes that are missing at the end.</param>
    [Theory]
    [InlineData(2, 0, 2, true)]
    [InlineData(2, 50, 1, false)]
    [InlineData(int.MaxValue, 0, 2, false)]
    [InlineData(-1, 0, 0, true)]
    public void LoadFullData_KeepsCompleteModels_WhenFileIsTruncated(int count, int missingBytes, int models, bool isCallbackExpected)
    {
        var bytes = DataFile.Write("SLGANI_DATA", 1, writer =>
        {
            writer.Write(count);
            for (var id = 1; id <= 2; id++)
            {
                var model = new CharaAniData { model_id = id };
                model.SetAniData("walk", new SLGAniData { name = "walk", frame = 9, start_index = 30, fps = 12 });
                ((IStoredRecord)model).Write(writer);
            }
        });
        Pack("Data/SLGAni/SLGAniParamData.assetbundle", ("SLGAniParamData.bytes", bytes[..^missingBytes]));

        var (store, isCalled) = (new CharaSLGAniDataMgr(), false);
        store.LoadFullData(() => isCalled = true, loadFromXML: false);
        Until(() => store.loadcomplete);
        Assert.Equal((models, isCallbackExpected), (store.GetDataNum(), isCalled));
        if (models > 0)
            Assert.Equal((9, 30, 12), store.GetAniData(1, "walk") is { } walk ? (walk.frame, walk.start_index, walk.fps) : default);
    }
}
