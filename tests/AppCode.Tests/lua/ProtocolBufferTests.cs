using LuaInterface;

namespace AppCode.Tests.lua;

public class ProtocolBufferTests : ScriptTest
{
    private const string Schema = """"
        local pb = require 'pb'
        pb.parse [[
          syntax = "proto3";
          package game;
          // A unit on the map.
          message Unit {
            enum Mood { CALM = 0; ANGRY = 2; }
            message Item { string name = 1; double price = 2; float weight = 3; }
            int32 id = 1;
            string name = 2;
            repeated sint32 path = 3;
            repeated Item items = 4;
            map<string, int32> counts = 5;
            Mood mood = 6;
            Unit leader = 7;
            bytes data = 8;
            oneof kind { bool friend = 9; fixed64 far = 10; }
            int64 big = 11 [deprecated = true];
            optional int32 rank = 12;
          }
          message Old { optional int32 level = 1 [default = 7]; reserved 5 to 9; }
          message Less { int32 id = 1; }
        ]]

        """";

    [Fact]
    public void EncodeAndDecode_RoundTripAllFieldTypes() => Assert.Equal(
        "-5 Bo -1,0,300 rope=2.5,0.75 a=3 2 Ann 3 true 9007199254740993",
        Run(Schema + """
            local bytes = pb.encode('game.Unit', {
              id = -5, name = 'Bo', path = { -1, 0, 300 }, items = { { name = 'rope', price = 2.5, weight = 0.75 } },
              counts = { a = 3 }, mood = 'ANGRY', leader = { name = 'Ann' }, data = 'x\0y', friend = true,
              big = '9007199254740993',
            })
            local u = require 'protobuf_c'.decode('game.Unit', bytes)
            return table.concat({
              u.id, u.name, table.concat(u.path, ','), u.items[1].name .. '=' .. u.items[1].price .. ',' .. u.items[1].weight, 'a=' .. u.counts.a,
              u.mood, u.leader.name, #u.data, tostring(u.friend), u.big }, ' ')
            """));

    [Theory]
    [InlineData("pb.encode('game.Unit', { id = 150 })", "\u0008\u0096\u0001")]
    [InlineData("pb.encode('game.Unit', { path = { 1, -1 } })", "\u001A\u0002\u0002\u0001")]
    public void Encode_ProducesExpectedBytes(string text, string expected) => Assert.Equal(
        expected.Select(character => (double)character),
        RunAll($"{Schema} return ({text}):byte(1, -1)").Select(value => (double)value!));

    [Theory]
    [InlineData("pb.decode('game.Old', '').level", 7.0)]
    [InlineData("pb.decode('game.Unit', '').name", "")]
    [InlineData("#pb.decode('game.Unit', '').items", 0.0)]
    [InlineData("pb.decode('game.Unit', '').leader", null)]
    [InlineData("pb.decode('game.Unit', '').friend", null)]
    [InlineData("pb.decode('game.Unit', '').rank", null)]
    [InlineData("next(pb.decode('game.Old', ''))", null)]
    [InlineData("pb.decode('game.Unit', '\\42\\3\\10\\1a').counts.a", 0.0)]
    [InlineData("pb.decode('game.Less', pb.encode('game.Unit', { id = 4, name = 'gone' })).name", null)]
    [InlineData("pb.decode('game.Less', '\\19\\27\\8\\1\\28\\20\\8\\4').id", 4.0)]
    [InlineData("pb.enum('game.Unit.Mood').ANGRY", 2.0)]
    public void Decode_ReturnsDefaults_ForMissingFields(string text, object? expected) =>
        Assert.Equal(expected, Run($"{Schema} return {text}"));

    [Theory]
    [InlineData("pb.decode('game.Unit', '\\8')", "ends inside a value")]
    [InlineData("pb.decode('game.Unit', '\\18\\255\\255\\255\\255\\15')", "ends inside a value")]
    [InlineData("pb.decode('game.Unit', '\\10\\1a')", "field 'id' has the wrong wire type")]
    [InlineData("pb.decode('game.None', '')", "no message type 'game.None'")]
    [InlineData("pb.encode('game.Unit', { id = {} })", "field 'id': int32 expected, got table")]
    [InlineData("pb.encode('game.Unit', { id = '1.5' })", "field 'id': int32 expected, got text")]
    [InlineData("pb.encode('game.Unit', { name = 5 })", "field 'name': string expected, got number")]
    [InlineData("pb.encode('game.Unit', { path = { 1, true } })", "field 'path': sint32 expected, got boolean")]
    [InlineData("pb.encode('game.Unit', { mood = 'SAD' })", "has no value 'SAD'")]
    [InlineData("pb.parse 'message A { int32 x 1; }'", "line 1: '=' expected")]
    [InlineData("pb.parse 'syntax ='", "';' expected")]
    [InlineData("pb.parse 'message A { int32 x = 1 [default ='", "unterminated option")]
    [InlineData("pb.load '\\10\\255'", "ends inside a value")]
    public void InvalidInput_RaisesScriptError(string text, string expected) =>
        Assert.Contains(expected, Assert.Throws<LuaException>(() => Run($"{Schema} return {text}")).Message);

    [Fact]
    public void Parse_AcceptsByteOrderMark() =>
        Assert.Equal("", Run("local pb = require 'pb' pb.parse '\\239\\187\\191message Marked {}' return pb.encode('Marked', {})"));

    [Fact]
    public void Load_AcceptsCompiledSchema()
    {
        // A file of package "p", with the message "M" (int32 fields "n" and "o", the second in a oneof) and the enum "E" ("A" = 7).
        Assert.Equal([3.0, 7.0, 0.0, null], RunAll("""
            local pb = require 'pb'
            local field = '\10\1n\24\1\32\1\40\5'
            local message = '\10\1M\18' .. string.char(#field) .. field .. '\18\11\10\1o\24\2\32\1\40\5\72\0'
            local file = '\18\1p\34' .. string.char(#message) .. message .. '\42\10\10\1E\18\5\10\1A\16\7'
            pb.load('\10' .. string.char(#file) .. file)
            local empty = pb.decode('p.M', '')
            return pb.decode('p.M', pb.encode('p.M', { n = 3 })).n, pb.enum('p.E').A, empty.n, empty.o
            """));
    }

    [Fact]
    public void EnumField_UsesNumbers_WhileItsTypeIsNotLoaded()
    {
        // A file of package "p", with the message "M" (field "e", number 1, enum "p.E"). The enum is in another file.
        Assert.Equal([0.0, 7.0, false, true, 1.0], RunAll("""
            local pb = require 'pb'
            local field = '\10\1e\24\1\32\1\40\14\50\4.p.E'
            local message = '\10\1M\18' .. string.char(#field) .. field
            local file = '\18\1p\34' .. string.char(#message) .. message
            pb.load('\10' .. string.char(#file) .. file)
            local isOk, text = pcall(pb.encode, 'p.M', { e = 'A' })
            local default, value = pb.decode('p.M', '').e, pb.decode('p.M', pb.encode('p.M', { e = 7 })).e
            pb.parse 'package p; enum E { A = 1; }'
            return default, value, isOk, text:find('is not loaded', 1, true) ~= nil, pb.decode('p.M', '').e
            """));
    }
}
