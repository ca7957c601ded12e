/*
 * Covers the helpers around messages in ProtoUtils: hashes that tell whether two requests are
 * equal, the JSON text for logs, and reading from streams. The pairs say what the hash looks at,
 * the log test says what is hidden or shortened, and the last test collects values that fail when
 * they are written.
 */
namespace Tarnhook.Protocol.Tests;

public class ProtoUtilsTests
{
    /// <summary>
    /// One instance for several pairs, since the hash takes a sub-record by identity: the same
    /// object gives equal hashes, while another one that is just as empty does not.
    /// </summary>
    static readonly ModelPatchingInfo Shared = new();

    /// <summary>
    /// Texts count by content, so a second string object with "a" is equal, but an empty text
    /// differs from one that isn't set. For the number versionCode, 0 and not set are the same. The
    /// order within a list matters.
    /// </summary>
    public static TheoryData<ProtoMessage, ProtoMessage, bool> Pairs =>
        new()
        {
            {
                new MyProfileRequest { backpackHash = "a" },
                new MyProfileRequest { backpackHash = new('a', 1) },
                true
            },
            {
                new MyProfileRequest { backpackHash = "" },
                new MyProfileRequest(),
                false
            },
            {
                new HelloWorld { versionCode = 0 },
                new HelloWorld(),
                true
            },
            {
                new GetPlayerGeneralInfosRequest { playerIds = { 1, 2 } },
                new GetPlayerGeneralInfosRequest { playerIds = { 2, 1 } },
                false
            },
            {
                new LoginReply { modelPatchingInfo = Shared },
                new LoginReply { modelPatchingInfo = Shared },
                true
            },
            {
                new LoginReply { modelPatchingInfo = Shared },
                new LoginReply { modelPatchingInfo = new() },
                false
            },
        };

    [Theory]
    [MemberData(nameof(Pairs))]
    public void Hashes_pair_equal_requests(ProtoMessage one, ProtoMessage other, bool equal) =>
        Assert.Equal(equal, ProtoUtils.HashCode(one) == ProtoUtils.HashCode(other));

    [Fact]
    public void A_list_that_was_looked_at_does_not_change_the_hash()
    {
        var request = new GetPlayerGeneralInfosRequest();
        int hash = ProtoUtils.HashCode(request);
        // Reads the property between the two hashes. It gives an empty list and not null, and this
        // must leave no trace, or a request would stop matching its equal once someone had looked
        // at it.
        Assert.Empty(request.playerIds);
        Assert.Equal(hash, ProtoUtils.HashCode(request));
    }

    [Fact]
    public void The_text_for_logs_has_what_is_set_and_no_secrets()
    {
        var login = new LoginRequest
        {
            authId = "s3cret",
            fbAccessToken = "s3cret",
            platform = "Linux „x“",
            clientVersionCode = 0,
        };
        // A member that was set to 0 is shown, while one that is not set is left out; osType
        // appears although the test doesn't set it. Letters beyond ASCII stay readable instead of
        // being escaped.
        Assert.Equal(
            """{"osType":"ANDROID","authId":"(hidden)","fbAccessToken":"(hidden)","platform":"Linux „x“","clientVersionCode":0}""",
            ProtoUtils.JsonEncodeMessage(login)
        );
        // The same text has to come from the bytes alone, so secrets are hidden on this way too.
        Assert.Equal(login.ToString(), ProtoUtils.JsonEncodeMessage(typeof(LoginRequest), login.ToBytes()));

        var batch = new MultiMessageReply
        {
            replies =
            {
                new SerializedMessage { code = 1, data = [1, 2] },
            },
        };
        Assert.Equal("""{"replies":[{"code":1,"data":"(2 bytes)"}]}""", batch.ToString());

        var many = new GetPlayerGeneralInfosRequest();
        many.playerIds.AddRange(Enumerable.Range(0, 5000));
        // Only the first 20 numbers are printed, 0 to 19, and the other 5000 - 20 = 4980 are
        // counted.
        Assert.EndsWith("""19,"(and 4980 more)"]}""", many.ToString());
    }

    [Fact]
    public void Streams_are_read_from_where_they_stand()
    {
        var stream = new MemoryStream([9, 9, .. new QuenbyPatch { variationId = 3 }.ToBytes()]) { Position = 2 };
        Assert.Equal(3ul, ProtoUtils.DecodeMessage<QuenbyPatch>(stream).variationId);
        // The first call has read to the end, so this one gets no bytes and gives a message with
        // nothing set. The stream must still be open for its owner afterwards.
        Assert.False(ProtoUtils.DecodeMessage<LoginReply>(stream).registration);
        Assert.True(stream.CanRead);
    }

    [Fact]
    public void What_cannot_be_written_is_refused()
    {
        Assert.Throws<ArgumentNullException>(() => ProtoUtils.EncodeMessage(null!));
        Assert.Throws<ArgumentNullException>(() => new QuenbyPatch { patches = { "x", null! } }.ToBytes());
        // The cast and the assignment go through; the undeclared number is noticed when the
        // message is written.
        var reply = new StartFishingReply { minigameMode = (StartFishingReply.MinigameMode)4 };
        Assert.Contains("MinigameMode has no value 4", Assert.Throws<ProtoException>(reply.ToBytes).Message);
    }
}
