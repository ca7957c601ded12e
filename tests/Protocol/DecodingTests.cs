namespace Tarnhook.Protocol.Tests;

public class DecodingTests
{
    static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", ""));

    static T Parse<T>(string hex)
        where T : ProtoMessage, new() => ProtoMessage.Parse<T>(Hex(hex));

    [Fact]
    public void Fields_may_come_in_any_order_and_unknown_ones_are_kept()
    {
        var reply = Parse<LoginReply>("0A 02 70 31  30 2A  52 01 61  98 06 07  52 01 62  48 02  40 01");

        Assert.Equal("p1", reply.playerId);
        Assert.Equal(42, reply.playerNumber);
        Assert.Equal(["a", "b"], reply.allPaymentIds);
        Assert.Equal(GameModelType.PUBLIC, reply.modelType);
        Assert.True(
            reply is { modelTypeSpecified: true, asyncContentLoading: true, asyncContentLoadingSpecified: true }
        );
        Assert.True(reply is { registration: false, modelPatchingInfo: null, modelMD5: null, rodo: null });
        Assert.Equal(Hex("0A 02 70 31  10 00  30 2A  40 01  48 02  52 01 61  52 01 62  98 06 07"), reply.ToBytes());
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("0A 02 08 05", "0A 02 08 05")] // a length-delimited field 1 that this message does not know
    [InlineData("0B 13 14 08 01 0C", "0B 13 14 08 01 0C")] // a group with a group inside
    [InlineData("09 01 02 03 04 05 06 07 08 0D 01 02 03 04", "09 01 02 03 04 05 06 07 08 0D 01 02 03 04")]
    public void Fields_of_a_newer_schema_come_back_byte_for_byte(string hex, string expected) =>
        Assert.Equal(Hex(expected), Parse<AddAllLuresRequest>(hex).ToBytes());

    [Fact]
    public void A_field_that_comes_again_replaces_appends_or_merges()
    {
        var entry = Parse<SerializedMessage>("08 01  12 02 01 02  08 02  12 02 03 04");
        Assert.Equal(2u, entry.code);
        Assert.Equal([1, 2, 3, 4], entry.data!);
        Assert.Equal([], Parse<SerializedMessage>("12 00").data!);

        // Field 4 twice: one patch, then "validate" alone.
        var patching = Parse<LoginReply>("22 04 0A 02 08 07  22 02 10 01").modelPatchingInfo!;
        Assert.True(patching is { validate: true, quenbyPatches: [{ variationId: 7 }] });
    }

    [Fact]
    public void Numbers_of_a_list_come_one_by_one_or_packed()
    {
        Assert.Equal([1, 2, 3, 4], Parse<GetPlayerGeneralInfosRequest>("08 01 0A 02 02 03 0A 00 08 04").playerIds);
        Assert.Equal([1, 2], Parse<ActionTimings>("12 08 00 00 80 3F 00 00 00 40").timings);
        Assert.Equal([1.0], Parse<ArenaFinishFishingRequest>("22 08 00 00 00 00 00 00 F0 3F").critStrikes);
    }

    [Theory]
    [InlineData("30 FF FF FF FF FF FF FF FF FF 01", -1)]
    [InlineData("30 FF FF FF FF 0F", -1)] // as an unsigned 32-bit number
    [InlineData("35 FE FF FF FF", -2)]
    [InlineData("31 FD FF FF FF FF FF FF FF", -3)]
    public void Numbers_of_another_width_are_taken_when_they_fit(string hex, int expected) =>
        Assert.Equal(expected, Parse<LoginReply>(hex).playerNumber);

    [Fact]
    public void A_flag_set_by_hand_keeps_or_clears_the_value()
    {
        var reply = new LoginReply { modelTypeSpecified = true };
        Assert.Equal([0x10, 0, 0x30, 0, 0x48, 1], reply.ToBytes());
        reply.modelType = GameModelType.FTUE;
        reply.modelTypeSpecified = false;
        Assert.Equal(GameModelType.FULL, reply.modelType);
    }

    [Fact]
    public void Two_threads_that_ask_first_get_the_same_list()
    {
        for (int i = 0; i < 500; i++)
        {
            var reply = new LoginReply();
            var lists = new List<string>[2];
            Parallel.For(0, 2, n => lists[n] = reply.allPaymentIds);
            Assert.Same(lists[0], lists[1]);

            var patching = Parse<ModelPatchingInfo>("0A 02 08 07");
            var records = new List<QuenbyPatch>[2];
            Parallel.For(0, 2, n => records[n] = patching.quenbyPatches);
            Assert.Same(records[0], records[1]);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Records_that_come_later_stand_behind_those_before(bool isListHeld)
    {
        var patching = Parse<ModelPatchingInfo>("0A 02 08 07");
        var held = isListHeld ? patching.quenbyPatches : null;
        patching.MergeFrom(Hex("0A 02 08 08  10 01  0A 02 08 09  0A 02 08 0A"));
        Assert.Equal([7, 8, 9, 10], patching.quenbyPatches.Select(each => each.variationId));
        Assert.Same(held ?? patching.quenbyPatches, patching.quenbyPatches);
    }
}
