using GameEngine.ResNS;

// Pictures are kept on the device under names that come from their addresses.
public sealed partial class LoadHeadMgr
{
    public const string UPLOAD_IMAGE_EXFILENAME_PNG = ".png";
    public const string UPLOAD_IMAGE_EXFILENAME_JPG = ".jpg";

    /// <summary>Marks the address of a small copy.</summary>
    public const string UPLOAD_IMAGE_SMALL_TAG = "~118x118";

    /// <summary>Marks the file of a full-size picture.</summary>
    public const string IMAGE_ORIGIN_END = "_origin";

    /// <summary>The length of the id that follows the address's head.</summary>
    public const int UPLOAD_IMAGE_URL_UNI_LEN = 24;

    private const int MaxSavedFiles = 128;
    private const int MaxDownloads = 3;

    /// <summary>The head of all pictures' addresses: the picture server's. A setting.</summary>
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

    /// <summary>The name of a picture's file on the device; empty for an address of another server.</summary>
    public static string GetLocalPath(string fileName)
    {
        if (GetServerPath(fileName) is not { } path)
            return "";

        var id = path[..UPLOAD_IMAGE_URL_UNI_LEN].Replace("/", "");
        var size = fileName.Contains(UPLOAD_IMAGE_SMALL_TAG) ? "" : IMAGE_ORIGIN_END;
        var ending = fileName.Contains(UPLOAD_IMAGE_EXFILENAME_JPG) ? UPLOAD_IMAGE_EXFILENAME_JPG : UPLOAD_IMAGE_EXFILENAME_PNG;
        return id + size + ending;
    }

    /// <summary>Goes on with the downloads; once a frame.</summary>
    public static void Update()
    {
        netHelper?.Update();
        fileHelper?.Update();
    }

    /// <summary>What follows the head of a picture's address; none for an address of another server.</summary>
    internal static string? GetServerPath(string fileName)
    {
        var head = fileName.IndexOf(UPLOAD_IMAGE_URL_HEAD, StringComparison.Ordinal);
        var start = head + UPLOAD_IMAGE_URL_HEAD.Length;
        return head < 0 || fileName.Length - start < UPLOAD_IMAGE_URL_UNI_LEN ? null : fileName[start..];
    }
}
