using System.Diagnostics;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

/// <summary>Runs the generated server modules in Erlang.</summary>
public sealed class ServerModuleTests : ProjectTest
{
    public static bool HasErlang { get; } =
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => File.Exists(Path.Combine(folder, "erlc")));

    [Fact(Skip = "The package erlang-base is not installed.", SkipUnless = nameof(HasErlang))]
    public void ErlangModules_ReturnTheirRecords()
    {
        SetGranaries("[5] = 'North', [7] = 'South'");
        var granaries = new GridGranaryDataMgr();
        granaries.LoadFullData(0, null);
        granaries.SaveErlFile(3);
        var posts = new GridPostDataMgr();
        posts.AddPostToCityLink(posts.AddCityLink(123, 2, 1007, 3), 60012);
        posts.SaveErlFile(3);
        var data = GridServerDataMgr.instance;
        data.ClearData();
        data.SetResPointList(1, [new(3005, 2, 3)]);
        data.SaveServerResFile(3, 0, "12312359", 200);

        Environment.CurrentDirectory = Server + "300";
        File.Move("server_barn_data300.erl", "server_barn_data.erl");
        File.Move("server_post_data300.erl", "server_post_data.erl");
        Directory.CreateDirectory("utils/include/utils/log");
        File.WriteAllText("utils/include/utils/log/app_logger.hrl", "-define(WARNING(Format, Args), io:format(Format, Args)).");
        File.WriteAllText("check.erl", $$"""
            -module(check).
            -include("server_barn_data.hrl").
            -include("server_post_data.hrl").
            -include("server_build_data.hrl").
            -export([run/0]).
            run() ->
                #server_barn_data{rc_index = 5, id = 5} = server_barn_data:get(5),
                [5, 7] = server_barn_data:list(),
                #server_post_data{rc_index = 60012, link_post = {1233, 10070}, post_type = 1} = server_post_data:get(60012),
                [60012] = server_post_data:list(),
                false = server_post_data:get(1),
                #server_build_data{id = 3005, state_id = 1, build_subtype = 3, build_level = 3} = {{LinesOf("server_res_data.txt")[0][5..^1]}},
                halt().
            """);
        Assert.Equal("", RunTool("erlc", "-I", ".", "server_barn_data.erl", "server_post_data.erl", "check.erl"));
        Assert.Equal("data not exist:1", RunTool("erl", "-noshell", "-s", "check", "run"));
    }

    private static string RunTool(string name, params string[] arguments)
    {
        var start = new ProcessStartInfo(name, arguments) { RedirectStandardOutput = true };
        start.Environment["ERL_CRASH_DUMP_SECONDS"] = "0";
        using var tool = Process.Start(start)!;
        var output = tool.StandardOutput.ReadToEnd();
        tool.WaitForExit();
        Assert.True(tool.ExitCode == 0, output);
        return output;
    }
}
