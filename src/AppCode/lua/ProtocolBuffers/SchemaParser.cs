namespace LuaInterface.ProtocolBuffers;

/// <summary>Parses schemas in source form. Imported files have to be loaded separately. Services and extensions are ignored.</summary>
internal sealed class SchemaParser
{
    private static readonly Dictionary<string, FieldKind> s_kinds = new()
    {
        ["double"] = FieldKind.Double,
        ["float"] = FieldKind.Float,
        ["int64"] = FieldKind.Int64,
        ["uint64"] = FieldKind.UInt64,
        ["int32"] = FieldKind.Int32,
        ["fixed64"] = FieldKind.Fixed64,
        ["fixed32"] = FieldKind.Fixed32,
        ["bool"] = FieldKind.Bool,
        ["string"] = FieldKind.String,
        ["bytes"] = FieldKind.Bytes,
        ["uint32"] = FieldKind.UInt32,
        ["sfixed32"] = FieldKind.SFixed32,
        ["sfixed64"] = FieldKind.SFixed64,
        ["sint32"] = FieldKind.SInt32,
        ["sint64"] = FieldKind.SInt64,
    };

    private readonly Schema _schema;
    private readonly SchemaTokenizer _tokens;
    private string _package = "";
    private bool _isPackedByDefault;

    private SchemaParser(Schema schema, string text)
    {
        _schema = schema;

        // The file may begin with a byte order mark.
        _tokens = new SchemaTokenizer(text.TrimStart('\uFEFF'));
    }

    public static void Load(Schema schema, string text)
    {
        new SchemaParser(schema, text).ReadFile();
        schema.Link();
    }

    private void ReadFile()
    {
        while (_tokens.Take() is { Length: > 0 } word)
        {
            switch (word)
            {
                case "syntax":
                    _tokens.Expect("=");
                    _isPackedByDefault = _tokens.Take() is [_, .. "proto3"];
                    _tokens.Expect(";");
                    break;
                case "package":
                    _package = _tokens.Take();
                    _tokens.Expect(";");
                    break;
                default:
                    ReadDeclaration(word, _package);
                    break;
            }
        }
    }

    /// <summary>Reads a declaration that can appear both in a file and in a message.</summary>
    private void ReadDeclaration(string word, string scope)
    {
        switch (word)
        {
            case ";":
                break;
            case "message":
                ReadMessage(Join(scope, _tokens.Take()));
                break;
            case "enum":
                ReadEnum(Join(scope, _tokens.Take()));
                break;
            case "import" or "option" or "reserved" or "extensions" or "service" or "extend":
                SkipStatement();
                break;
            default:
                throw _tokens.CreateError($"'{word}' is not allowed here");
        }
    }

    private void ReadMessage(string name)
    {
        var type = new MessageType(name);
        _tokens.Expect("{");
        ReadFields(type);
        _schema.Add(type);
    }

    private void ReadFields(MessageType type)
    {
        while (!_tokens.TryTake("}"))
        {
            var word = _tokens.Take();
            if (word == "oneof")
            {
                _tokens.Take();
                _tokens.Expect("{");
                ReadFields(type);
            }
            else if (word == "map" && _tokens.TryTake("<"))
            {
                ReadMap(type);
            }
            else if (word is ";" or "message" or "enum" or "option" or "reserved" or "extensions" or "extend" && _tokens.Next != "=")
            {
                ReadDeclaration(word, type.FullName);
            }
            else
            {
                ReadField(type, word);
            }
        }
    }

    private void ReadField(MessageType type, string word)
    {
        var isRepeated = word == "repeated";
        var kindName = word is "repeated" or "optional" or "required" ? _tokens.Take() : word;
        if (kindName == "group")
            throw _tokens.CreateError("groups are not supported");
        type.Add(ReadRest(kindName, isRepeated));
    }

    private void ReadMap(MessageType type)
    {
        var key = _tokens.Take();
        _tokens.Expect(",");
        var value = _tokens.Take();
        _tokens.Expect(">");

        // A map is encoded as a repeated message with a key and a value.
        var entry = new MessageType($"{type.FullName}.{_tokens.Next}Entry") { IsMapEntry = true };
        entry.Add(CreateField("key", 1, key));
        entry.Add(CreateField("value", 2, value));
        _schema.Add(entry);
        type.Add(ReadRest("." + entry.FullName, isRepeated: true));
    }

    /// <summary>Reads the rest of a field, starting at its name.</summary>
    private Field ReadRest(string kindName, bool isRepeated)
    {
        var name = _tokens.Take();
        _tokens.Expect("=");
        var number = _tokens.TakeNumber();
        string? defaultValue = null;
        var isPacked = _isPackedByDefault;
        if (_tokens.TryTake("["))
        {
            while (!_tokens.TryTake("]"))
            {
                var (option, value) = ReadOption();
                if (option == "default")
                    defaultValue = value;
                else if (option == "packed")
                    isPacked = value == "true";
            }
        }

        _tokens.Expect(";");
        return CreateField(name, number, kindName, isRepeated, isPacked, defaultValue);
    }

    private (string Name, string Value) ReadOption()
    {
        _tokens.TryTake(",");
        var name = "";
        while (!_tokens.TryTake("="))
            name += _tokens.Take() is { Length: > 0 } part ? part : throw _tokens.CreateError("unterminated option");

        var value = _tokens.Take();
        if (value is "-" or "+")
            value += _tokens.Take();
        return (name, value is ['"' or '\'', .. var text] ? text : value);
    }

    private static Field CreateField(
        string name, int number, string kindName, bool isRepeated = false, bool isPacked = false, string? defaultValue = null)
    {
        var isSimple = s_kinds.TryGetValue(kindName, out var kind);
        return new Field(name, number, isSimple ? kind : FieldKind.Message)
        {
            IsRepeated = isRepeated,
            IsPacked = isPacked,
            TypeName = isSimple ? "" : kindName,
            Default = defaultValue,
        };
    }

    private void ReadEnum(string name)
    {
        var type = new EnumType(name);
        _tokens.Expect("{");
        while (!_tokens.TryTake("}"))
        {
            var word = _tokens.Take();
            if (word == ";")
                continue;
            if (word is "option" or "reserved" && _tokens.Next != "=")
            {
                SkipStatement();
                continue;
            }

            _tokens.Expect("=");
            type.Values[word] = _tokens.TakeNumber();
            while (!_tokens.TryTake(";"))
            {
                if (_tokens.Take().Length == 0)
                    throw _tokens.CreateError("unterminated enum");
            }
        }

        _schema.Add(type);
    }

    /// <summary>Skips a statement including its semicolon or block.</summary>
    private void SkipStatement()
    {
        var depth = 0;
        while (true)
        {
            switch (_tokens.Take())
            {
                case "{":
                    depth++;
                    break;
                case "}" when --depth == 0:
                case ";" when depth == 0:
                    return;
                case "":
                    throw _tokens.CreateError("unterminated statement");
            }
        }
    }

    private static string Join(string scope, string name) => scope.Length == 0 ? name : $"{scope}.{name}";
}
