using AppCode.Tests.core.Http;
using Plugins.Utils;

namespace AppCode.Tests.core.Reports;

public sealed class ApmSystemTests : WebTest
{
    [Fact]
    public void Send_PostsReport_OnlyIfServerIsConfigured()
    {
        _server.Respond("", "500 Broken");
        ApmSystem.SetServerAndUID(0, "");
        ApmSystem.Send(LogRespondData.RES_WRITE_FAILED, "unsent");
        _game.Engine.Settings.Set("apm_host", _server.Domain);
        ApmSystem.SetServerAndUID(3, "p7");
        ApmSystem.Send(LogRespondData.RES_DOWNLOAD_FAILED, "url=a error=b");
        RunUntil(() => _server.Requests.Length == 1);

        Assert.StartsWith("POST /api/apm/d7a20c5fb93e14a0c ", _server.Requests[0]);
        var body = _server.Requests[0].Split("\r\n\r\n")[1];
        Assert.StartsWith("server_id=3&uid=p7&log_time=1777863721&code=1006&code_msg=url%3Da+error%3Db&did=", body);
        Assert.Contains("&device=android&device_name=", body);
        Assert.EndsWith("&channel=", body);
        Assert.Equal("[APM] connect server_id:0, uid:0, code:1002, code_msg:unsent", _game.Messages[0].Text);
    }
}
