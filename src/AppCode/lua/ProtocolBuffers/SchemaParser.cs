/*
 * Turns the text of one schema into message and enum types and adds them to a Schema. Load creates
 * a parser for a single text; ReadFile handles the top level and passes other words to
 * ReadDeclaration, which reaches nested types through ReadMessage and ReadFields. The reading
 * methods share one tokenizer, so each has to stop exactly behind its own closing sign. Package
 * and syntax are kept in fields, so these statements affect only what follows them. Type names
 * stay plain text until Load has them resolved at the end.
 */
namespace LuaInterface.ProtocolBuffers;

/// <summary>Parses schemas in source form. Imported files have to be loaded separately. Services and extensions are ignored.</summary>
internal sealed class SchemaParser
{
    /// <summary>
    /// CreateField takes a name that is missing here as a reference to a declared type. The lookup
    /// is case-sensitive.
    /// </summary>
    private static readonly Dictionary<string, FieldKind> s_kindsByName = new()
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
    private readonly SchemaTokenizer _tokenizer;
    /// <summary>
    /// Prefix for the names of top-level types. While it is empty, QualifyName adds no dot: Item
    /// stays Item, but becomes Game.Item in package Game.
    /// </summary>
    private string _packageName = "";
    /// <summary>
    /// Decides two things for later fields: whether they are packed without a packed option, and
    /// whether an explicit "optional" makes them nil if missing.
    /// </summary>
    private bool _isProto3;

    private SchemaParser(Schema schema, string text)
    {
        _schema = schema;

        // The file may begin with a byte order mark.
        _tokenizer = new SchemaTokenizer(text.TrimStart('\uFEFF'));
    }

    /// <summary>
    /// Types are resolved only after the whole text is read, since a field may name a type that is
    /// declared further down. Each type is added as soon as its block ends, so an error later in
    /// the text leaves the earlier types in the schema.
    /// </summary>
    public static void Load(Schema schema, string text)
    {
        new SchemaParser(schema, text).ReadFile();
        schema.ResolveTypes();
    }

    private void ReadFile()
    {
        while (_tokenizer.ReadToken() is { Length: > 0 } word)
        {
            switch (word)
            {
                case "syntax":
                    _tokenizer.Expect("=");
                    // A literal token has its opening quote but not its closing one, so the
                    // pattern skips one character and compares the rest.
                    _isProto3 = _tokenizer.ReadToken() is [_, .. "proto3"];
                    _tokenizer.Expect(";");
                    break;
                case "package":
                    _packageName = _tokenizer.ReadToken();
                    _tokenizer.Expect(";");
                    break;
                default:
                    ReadDeclaration(word, _packageName);
                    break;
            }
        }
    }

    /// <summary>Reads a declaration that can appear both in a file and in a message.</summary>
    private void ReadDeclaration(string keyword, string scope)
    {
        switch (keyword)
        {
            case ";":
                break;
            case "message":
                ReadMessage(QualifyName(scope, _tokenizer.ReadToken()));
                break;
            case "enum":
                ReadEnum(QualifyName(scope, _tokenizer.ReadToken()));
                break;
            // An option with a block as its value, such as option (x) = { a: 1 };, ends at the
            // brace. The semicolon left over then arrives here as an empty statement.
            case "import" or "option" or "reserved" or "extensions" or "service" or "extend":
                SkipStatement();
                break;
            default:
                throw _tokenizer.CreateError($"'{keyword}' is not allowed here");
        }
    }

    private void ReadMessage(string name)
    {
        var type = new MessageType(name);
        _tokenizer.Expect("{");
        ReadFields(type);
        // Nested types were added while the fields were read, so they come before the type that
        // contains them.
        _schema.Add(type);
    }

    /// <summary>
    /// Reads up to and including the closing brace. Fields of a oneof land in the same message,
    /// because the recursive call passes on the type and only sets the flag. At the end of the
    /// text, the empty word goes to ReadField, where the missing "=" raises an error and so ends
    /// the loop.
    /// </summary>
    private void ReadFields(MessageType type, bool isOneof = false)
    {
        while (!_tokenizer.TryConsume("}"))
        {
            var word = _tokenizer.ReadToken();
            if (word == "oneof")
            {
                _tokenizer.ReadToken();
                _tokenizer.Expect("{");
                ReadFields(type, isOneof: true);
            }
            else if (word == "map" && _tokenizer.TryConsume("<"))
            {
                // The condition has already consumed the "<", so ReadMap starts at the key type. A
                // type that is merely called map goes to ReadField.
                ReadMap(type);
            }
            else if (word is ";" or "message" or "enum" or "option" or "reserved" or "extensions" or "extend"
                && _tokenizer.NextToken != "=")
            {
                ReadDeclaration(word, type.FullName);
            }
            else
            {
                ReadField(type, word, isOneof);
            }
        }
    }

    private void ReadField(MessageType type, string firstWord, bool isOneof)
    {
        var isRepeated = firstWord == "repeated";
        // Without a label, the first word is already the type: "int32 id = 1" gives int32 at once,
        // while "repeated int32 ids = 1" needs another token.
        var kindName = firstWord is "repeated" or "optional" or "required" ? _tokenizer.ReadToken() : firstWord;
        if (kindName == "group")
            throw _tokenizer.CreateError("groups are not supported");
        var field = ReadRestOfField(kindName, isRepeated);
        // Outside a oneof, "optional" sets this only in proto3. In other schemas the label has no
        // effect here.
        field.IsNilIfMissing = isOneof || (firstWord == "optional" && _isProto3);
        type.Add(field);
    }

    /// <summary>
    /// For "map&lt;string, int32&gt; counts = 5;" in Game.Player, this adds the type
    /// Game.Player.countsEntry and a repeated field counts that refers to it.
    /// </summary>
    private void ReadMap(MessageType type)
    {
        var key = _tokenizer.ReadToken();
        _tokenizer.Expect(",");
        var value = _tokenizer.ReadToken();
        _tokenizer.Expect(">");

        // A map is encoded as a repeated message with a key and a value.
        var entry = new MessageType($"{type.FullName}.{_tokenizer.NextToken}Entry") { IsMapEntry = true };
        // The map encoding fixes these numbers: 1 for the key, 2 for the value.
        entry.Add(CreateField("key", 1, key));
        entry.Add(CreateField("value", 2, value));
        _schema.Add(entry);
        // The field's name was only peeked at for the entry type, so ReadRestOfField can still
        // read it. The leading dot marks a fully qualified name in schema syntax.
        type.Add(ReadRestOfField("." + entry.FullName, isRepeated: true));
    }

    /// <summary>Reads the rest of a field, starting at its name.</summary>
    private MessageField ReadRestOfField(string kindName, bool isRepeated)
    {
        var name = _tokenizer.ReadToken();
        _tokenizer.Expect("=");
        var number = _tokenizer.ReadNumber();
        string? defaultValue = null;
        // The syntax gives the default and a packed option overrides it: [packed = false] turns
        // packing off in proto3.
        var isPacked = _isProto3;
        if (_tokenizer.TryConsume("["))
        {
            while (!_tokenizer.TryConsume("]"))
            {
                // Other options are read too, just to get past them.
                var (option, value) = ReadOption();
                if (option == "default")
                    defaultValue = value;
                else if (option == "packed")
                    isPacked = value == "true";
            }
        }

        _tokenizer.Expect(";");
        return CreateField(name, number, kindName, isRepeated, isPacked, defaultValue);
    }

    /// <summary>
    /// Joins all tokens before the "=", so (my.opt).x becomes one name again although it is read as
    /// four tokens.
    /// </summary>
    private (string Name, string Value) ReadOption()
    {
        // The first option has no comma before it, so a missing one is accepted.
        _tokenizer.TryConsume(",");
        var name = "";
        while (!_tokenizer.TryConsume("="))
            name += _tokenizer.ReadToken() is { Length: > 0 } part ? part : throw _tokenizer.CreateError("unterminated option");

        var value = _tokenizer.ReadToken();
        // A sign is a token of its own, so -1 arrives as "-" and "1" and is joined here.
        if (value is "-" or "+")
            value += _tokenizer.ReadToken();
        return (name, value is ['"' or '\'', .. var text] ? text : value);
    }

    private static MessageField CreateField(
        string name, int number, string kindName, bool isRepeated = false, bool isPacked = false, string? defaultValue = null)
    {
        // An unknown name may belong to a message or an enum, which can't be told apart yet. It is
        // recorded as Message, and TypeName keeps the name for resolving.
        var isSimple = s_kindsByName.TryGetValue(kindName, out var kind);
        return new MessageField(name, number, isSimple ? kind : FieldKind.Message)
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
        _tokenizer.Expect("{");
        while (!_tokenizer.TryConsume("}"))
        {
            var word = _tokenizer.ReadToken();
            if (word == ";")
                continue;
            // An enum value may itself be called option or reserved. The "=" behind it tells it
            // from a statement.
            if (word is "option" or "reserved" && _tokenizer.NextToken != "=")
            {
                SkipStatement();
                continue;
            }

            _tokenizer.Expect("=");
            type.Values[word] = _tokenizer.ReadNumber();
            // Skips options of the value, such as [deprecated = true].
            while (!_tokenizer.TryConsume(";"))
            {
                if (_tokenizer.ReadToken().Length == 0)
                    throw _tokenizer.CreateError("unterminated enum");
            }
        }

        _schema.Add(type);
    }

    /// <summary>Skips a statement including its semicolon or block.</summary>
    private void SkipStatement()
    {
        // Number of open braces. Semicolons inside a block don't end the statement, so a service
        // with several methods ends only at its last brace.
        var depth = 0;
        while (true)
        {
            switch (_tokenizer.ReadToken())
            {
                case "{":
                    depth++;
                    break;
                // The guard lowers the depth for every closing brace, even when it fails and the
                // loop goes on.
                case "}" when --depth == 0:
                case ";" when depth == 0:
                    return;
                case "":
                    throw _tokenizer.CreateError("unterminated statement");
            }
        }
    }

    private static string QualifyName(string scope, string name) => scope.Length == 0 ? name : $"{scope}.{name}";
}
