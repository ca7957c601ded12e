using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Net;

public sealed class TransferDataTests
{
    [Fact]
    public void A_framed_message_comes_out_as_it_went_in()
    {
        var message = new ExternalHandleLinkRequest { linkValue = "a gift" };
        var frame = TransferDataUtils.EncodeMessage(message, 5);
        var content = TransferDataUtils.DecodeMessage(frame, out var code, out var serialNumber);
        Assert.Equal(message.ToBytes(), content);
        Assert.Equal((MessageCodes.CodeOf(message), -5), (code, serialNumber));
    }

    [Fact]
    public void What_is_damaged_cut_off_or_no_frame_is_refused()
    {
        var frame = TransferDataUtils.EncodeMessage([1, 2, 3], 7, 1);
        Assert.Equal([0, 1, 0xB0, 7], frame[..4]);
        for (var i = 0; i < frame.Length; i++)
        {
            var damaged = (byte[])frame.Clone();
            damaged[i] ^= 1;
            Refuses(damaged);
            Refuses(frame[..i]);
        }

        static void Refuses(byte[] data) =>
            Assert.Throws<ArgumentException>(() => TransferDataUtils.DecodeMessage(data, out _, out _));
    }
}
