namespace AppCode.Tests.boot.Content;

/// <summary>The scenes and screens of the small package, reduced to what the startup code needs.</summary>
internal static class Scenes
{
    public const string Driver = """
        [{
          "name": "driver",
          "components": { "Driver": { "uDriverRoot": "driver/Root" } },
          "children": [{
            "name": "Root",
            "components": { "UIRect": {}, "Canvas": {}, "CanvasScaler": {} },
            "children": [{ "name": "PreBG", "components": { "UIRect": {} } }]
          }]
        }]
        """;

    public const string Restart = """
        [{
          "name": "Restart",
          "components": { "RestartLaunch": {} },
          "children": [{ "name": "Canvas", "components": { "UIRect": {}, "Canvas": {} } }]
        }]
        """;

    public const string Launch = """
        [
          { "name": "3DCamera", "components": { "Camera": {} } },
          {
            "name": "UIRoot",
            "children": [{
              "name": "Canvas",
              "components": { "UIRect": {}, "Canvas": {}, "CanvasScaler": {} },
              "children": [{ "name": "TopView", "components": { "UIRect": {} } }]
            }]
          }
        ]
        """;

    public const string StartData = """{ "components": { "AssetList": { "list": ["MonoObject"] } } }""";

    public const string Texts = """
        {
          "Prompt": "Vorhal", "Retry": "Again", "Exit": "Leave", "DownloadFailedInfo": "Silence", "StartFailedInfo": "Broken", "UpdateFailedInfo1": "One", "UpdateFailedInfo2": "Two",
          "UpdateCheckValue": "1", "UpdateCheckInfo": "{0:F1} MB?", "InitGame": "Init", "A tip.": "一条提示。"
        }
        """;

    public const string Tips = """{ "a": { "type": 3, "content": "A tip." } }""";

    public const string BootView = """
        { "components": { "UIRect": {} }, "children": [{ "name": "ProgInfo", "components": { "UIRect": {}, "Text": {} } }] }
        """;

    public const string LoadingView = """
        {
          "components": { "UIRect": {} },
          "children": [
            {
              "name": "SldLoading",
              "components": { "UIRect": {}, "Slider": {} },
              "children": [{ "name": "Text", "components": { "UIRect": {}, "Text": {} } }]
            },
            { "name": "NoticePanel", "children": [{ "name": "Text", "components": { "UIRect": {}, "Text": {} } }] },
            { "name": "TextVersion", "components": { "UIRect": {}, "Text": {} } },
            { "name": "TipsPanel", "children": [{ "name": "tipsTxt", "components": { "UIRect": {}, "Text": {} } }] },
            {
              "name": "UpdateMsgBox",
              "active": false,
              "children": [{
                "name": "Dialog",
                "children": [{
                  "name": "Content",
                  "children": [
                    { "name": "tipText", "components": { "UIRect": {}, "Text": {} } },
                    { "name": "Buttons", "children": [{ "name": "ensureBtn", "components": { "UIRect": {}, "Button": {} } }] }
                  ]
                }]
              }]
            }
          ]
        }
        """;
}
