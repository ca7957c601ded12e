namespace Tarnhook.Protocol.Tests;

public class EncodingTests
{
    public static TheoryData<ProtoMessage, string> Examples =>
        new()
        {
            {
                new Achievement { id = "a", level = 3 },
                "0A 01 61 18 03 20 00"
            },
            {
                new ArenaRankingEntry { points = -1, playerId = 5 },
                "08 00 10 FF FF FF FF FF FF FF FF FF 01 18 05"
            },
            {
                new SerializedMessage { code = 7, data = [] },
                "08 07 12 00"
            },
            {
                new SerializedMessage { code = 7 },
                "08 07"
            },
            { new StartFishingReply(), "" },
            {
                new StartFishingReply { minigameMode = StartFishingReply.MinigameMode.BONANZA },
                "60 03"
            },
            {
                new StartFishingReply { minigameMode = StartFishingReply.MinigameMode.SOLO_FISHING },
                "60 01"
            },
            {
                new StartFishingReply { lineMax = 1 },
                "3D 00 00 80 3F"
            },
            {
                new MultiMessageRequest { requests = { new() { code = 1 } } },
                "0A 02 08 01"
            },
        };

    [Theory]
    [MemberData(nameof(Examples))]
    public void Messages_have_their_exact_bytes(ProtoMessage message, string bytes)
    {
        var expected = Convert.FromHexString(bytes.Replace(" ", ""));
        Assert.Equal(expected, message.ToBytes());

        var again = MessageCodes.Create(MessageCodes.CodeOf(message));
        again.MergeFrom(expected);
        Assert.Equal(expected, again.ToBytes());
    }
}
