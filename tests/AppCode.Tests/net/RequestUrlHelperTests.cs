using System.Net;
using AppCode.Tests.core.Http;

namespace AppCode.Tests.net;

public sealed class RequestUrlHelperTests : WebTest
{
    private readonly RequestUrlHelper _helper;

    public RequestUrlHelperTests()
    {
        new SceneObject("MonoObject").KeepAcrossScenes();
        _helper = RequestUrlHelper.Instance;
    }

    [Theory]
    [InlineData("u", "a", "x y", true, "u?a=x+y")]
    [InlineData("u?a=1", "b", "é&", false, "u?a=1&b=%C3%A9%26")]
    [InlineData("u", "a", "(*)!", true, "u?a=%28*%29%21")]
    public void AddField_EncodesItsValue(string url, string title, string value, bool isFirst, string expected) =>
        Assert.Equal(expected, _helper.AddField(url, title, value, isFirst));

    [Fact]
    public void LoginRequest_DoesNotLogTicket()
    {
        _server.Respond("", "500 Broken").Truncate("o", 5).Respond("ok");
        _helper.SendLoginAuthPost(Address + "/login", text => _calls.Add(text), null, "7", "Ann", "x", "secret ticket");
        RunUntil(() => _calls.Count == 1);

        Assert.Equal("ok", _calls[0]);
        Assert.Equal("/login?uid=7&name=Ann&ext=x&ticket=secret+ticket", RequestedPaths()[2]);
        Assert.Contains(_game.Messages, message => message.Text.Contains($"3: download successful ({Address}/login)"));
        Assert.DoesNotContain(_game.Messages, message => message.Text.Contains("ticket="));
    }

    [Fact]
    public void BugReport_IncludesDevice_AndRemovesApostrophes()
    {
        _server.Respond("", "500 Broken");
        _helper.SendBugReportPost(
            Address, null, (_, error) => _calls.Add(error), "1", "Ann", "sn", "sign", "2.0", "title", "it's broken", "3", "me");
        RunUntil(() => _calls.Count == 1);

        var query = RequestedPaths()[0].Split('?')[1].Split('&').Select(field => field.Split('=')).ToDictionary(f => f[0], f => WebUtility.UrlDecode(f[1]));
        Assert.Equal(
            "opt role_id role_name sn sign title msg issue_type device_model os_name os_ver app_ver network contact",
            string.Join(' ', query.Keys));
        Assert.Equal(("1", "its broken"), (query["opt"], query["msg"]));
        Assert.Equal(Device.OperatingSystem, $"{query["os_name"]} {query["os_ver"]}".TrimEnd());
        Assert.Equal(3, _server.Requests.Length);
    }

    [Fact]
    public void Scripts_CanSendRequestsAndExtendBugReports()
    {
        _server.Respond("bytes", "200 OK", "X-Version: 3\r\n").Respond("plain").Respond("thanks");
        _helper.CoroutineRequestUrlHttp(
            Address + "/a", true, ["X-Sign", "s"], (text, _, code, head) => _calls.Add($"{text} {code} {head.Contains("3")}"), null);
        RunUntil(() => _calls.Count == 1);
        _helper.HttpWebRequest(Address + "/b?c=1", "d e");
        RunUntil(() => _server.Requests.Length == 2);
        _helper.AddBugReportPost(Address + "/f", text => _calls.Add(text), null, "1", "Ann", "sn", "sign", "7", "it's worse");
        RunUntil(() => _calls.Count == 2);

        Assert.Equal(["bytes 200 True", "thanks"], _calls);
        Assert.Contains("X-Sign: s", _server.Requests[0]);
        Assert.Equal(["/a", "/b?c=1&data=d+e", "/f?opt=3&role_id=1&role_name=Ann&sn=sn&sign=sign&order_id=7&msg=its+worse"], RequestedPaths());
    }

    [Fact]
    public void ErrorReport_IsPostedAsForm()
    {
        _server.Respond("");
        _game.Engine.Settings.Set("playerName", "Ann");
        _helper.HttpWebRequestPost(Address, "sn", "2.0", "it's", "sign");
        RunUntil(() => _server.Requests.Length == 1);

        Assert.StartsWith("POST / ", _server.Requests[0]);
        Assert.Contains("role_id=&role_name=Ann&sn=sn&account=&error_msg=its&sign=sign&device_model=", _server.Requests[0]);
    }
}
