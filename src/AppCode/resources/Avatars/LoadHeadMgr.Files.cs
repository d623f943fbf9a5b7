using GameEngine.ResNS;

// Pictures are cached on the device. Their file names are derived from their URLs.
public sealed partial class LoadHeadMgr
{
    public const string UPLOAD_IMAGE_EXFILENAME_PNG = ".png";
    public const string UPLOAD_IMAGE_EXFILENAME_JPG = ".jpg";

    /// <summary>Contained in the URLs of small copies.</summary>
    public const string UPLOAD_IMAGE_SMALL_TAG = "~118x118";

    /// <summary>Suffix of the files of full-size pictures.</summary>
    public const string IMAGE_ORIGIN_END = "_origin";

    /// <summary>Length of the ID that follows the URL's prefix.</summary>
    public const int UPLOAD_IMAGE_URL_UNI_LEN = 24;

    private const int MaxSavedFiles = 128;
    private const int MaxDownloads = 3;

    /// <summary>URL prefix of all uploaded pictures.</summary>
    public static string UPLOAD_IMAGE_URL_HEAD { get; set; } = "https://pictures.vorhal.example/~";

    public static string LOCAL_IMAGE_DIR { get; private set; } = "";

    internal static ResFileHelper? fileHelper { get; private set; }

    internal static ResNetFileHelper? netHelper { get; private set; }

    public static void InitResFile()
    {
        LOCAL_IMAGE_DIR = GetHeadCacheDir();
        fileHelper = new ResFileHelper(LOCAL_IMAGE_DIR, MaxSavedFiles, "info", "info.dat");
        netHelper = new ResNetFileHelper(UPLOAD_IMAGE_URL_HEAD, MaxDownloads);
    }

    public static string GetHeadCacheDir() => Engine.Current.Folders.TemporaryCache + "/heads/";

    /// <summary>The name of the picture's cached file. Empty if the URL doesn't have the prefix.</summary>
    public static string GetLocalPath(string fileName)
    {
        if (GetServerPath(fileName) is not { } path)
            return "";

        var id = path[..UPLOAD_IMAGE_URL_UNI_LEN].Replace("/", "");
        var size = fileName.Contains(UPLOAD_IMAGE_SMALL_TAG) ? "" : IMAGE_ORIGIN_END;
        var ending = fileName.Contains(UPLOAD_IMAGE_EXFILENAME_JPG) ? UPLOAD_IMAGE_EXFILENAME_JPG : UPLOAD_IMAGE_EXFILENAME_PNG;
        return id + size + ending;
    }

    /// <summary>Updates the downloads and the disk cache. Called every frame.</summary>
    public static void Update()
    {
        netHelper?.Update();
        fileHelper?.Update();
    }

    /// <summary>The part of a picture's URL after the prefix. Null if the URL doesn't have the prefix.</summary>
    internal static string? GetServerPath(string fileName)
    {
        var head = fileName.IndexOf(UPLOAD_IMAGE_URL_HEAD, StringComparison.Ordinal);
        var start = head + UPLOAD_IMAGE_URL_HEAD.Length;
        return head < 0 || fileName.Length - start < UPLOAD_IMAGE_URL_UNI_LEN ? null : fileName[start..];
    }
}
