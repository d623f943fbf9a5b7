using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>
/// Reads and writes dictionaries of string lists. Files with any other objects are rejected, since downloaded data must not choose which
/// types are created.
/// </summary>
[LuaVisible]
public static class SerializerUtils
{
    public static object? BinaryDerialize(byte[] bytes)
    {
        try
        {
            return StringListMapSerializer.Read(new MemoryStream(bytes));
        }
        catch (Exception exception)
        {
            GameLogger.Error("-binaryDeserialize() 基于二进制反序列化失败:{0}", exception.Message);
            return null;
        }
    }

    public static byte[]? BinarySerialize(object? obj)
    {
        if (obj == null)
        {
            GameLogger.Error("空对象不可进行序列化");
            return null;
        }

        try
        {
            var bytes = StringListMapSerializer.Write(obj);
            GameLogger.Info("序列化对象成功");
            return bytes;
        }
        catch (Exception exception)
        {
            GameLogger.Error("序列化对象失败；错误信息：" + exception.Message);
            return null;
        }
    }

    public static void SaveFile(object? obj, string savePath)
    {
        if (obj == null)
        {
            GameLogger.Error("空对象不可进行序列化，指定的保存路径为：{0}", savePath);
            return;
        }

        try
        {
            Directory.CreateDirectory(FileOperations.GetParentFolder(savePath)!);
            FileOperations.Write(savePath, StringListMapSerializer.Write(obj));
            GameLogger.Info("保存对象成功，保存路径：{0}", savePath);
        }
        catch (Exception exception)
        {
            GameLogger.Error("序列化对象失败，指定的保存路径为：{0}；错误信息：{1}", savePath, exception.Message);
        }
    }

    /// <summary>Returns null if the file is missing or damaged.</summary>
    public static object? LoadFile(string path)
    {
        if (!FileUtils.IsFileExists(path))
            return null;

        try
        {
            using var file = File.OpenRead(path);
            return StringListMapSerializer.Read(file);
        }
        catch (Exception exception)
        {
            GameLogger.Error("读取失败，指定的路径为：{0}；错误信息：{1}", path, exception.Message);
            return null;
        }
    }
}
