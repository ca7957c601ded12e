using FishOrLure = Tarnhook.Protocol.ActivationElementCollectionInfo.Type;

namespace Tarnhook.Protocol.Tests;

public class ProtoSerializerTests
{
    [Theory]
    [InlineData(typeof(AccountLinkReply), 0)]
    [InlineData(typeof(AddAllLuresRequest), 11)]
    [InlineData(typeof(AddedToClanMessage), 12)]
    [InlineData(typeof(AddHooksRequest), 13)]
    [InlineData(typeof(ConsiderInvitationRequest), 471)]
    [InlineData(typeof(AbOptionProto), 472)]
    [InlineData(typeof(GameModelProto), 963)]
    [InlineData(typeof(WorkshopProto), 1533)]
    [InlineData(typeof(Coupon), 1534)]
    [InlineData(typeof(WorldFishRecordRequest), 2538)]
    [InlineData(typeof(string), -1)]
    public void Keys_follow_the_names(Type type, int key)
    {
        Assert.Equal(key, ProtoSerializer.GetKeyImpl(type));
        Assert.Equal(2539, ProtoSerializer.Count);
    }

    [Fact]
    public void A_value_comes_back_as_it_was()
    {
        int key = ProtoSerializer.GetKeyImpl(typeof(MyProfileRequest));
        var bytes = ProtoSerializer.Serialize(key, new MyProfileRequest { backpackHash = "a" });
        var old = new MyProfileRequest();
        Assert.Same(old, ProtoSerializer.Deserialize(key, old, bytes));
        Assert.Equal("a", old.backpackHash);
        Assert.Equal("a", ((MyProfileRequest)ProtoSerializer.Deserialize(key, null, bytes)!).backpackHash);
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Serialize(key, new HelloWorld()));
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Deserialize(key, new HelloWorld(), bytes));
        Assert.Empty(ProtoSerializer.Serialize(ProtoSerializer.Count, old));
        Assert.Null(ProtoSerializer.Deserialize(-1, null, bytes));
    }

    [Fact]
    public void An_enum_stands_for_itself()
    {
        int key = ProtoSerializer.GetKeyImpl(typeof(FishOrLure));
        Assert.Equal([8, 2], ProtoSerializer.Serialize(key, FishOrLure.FISH));
        Assert.Equal(FishOrLure.FISH, ProtoSerializer.Deserialize(key, DuelResult.DRAW, [2]));
        Assert.Throws<ProtoException>(() => ProtoSerializer.Deserialize(key, null, [4]));
        Assert.Throws<ProtoException>(() => ProtoSerializer.Serialize(key, 99));
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Deserialize(key, "", [2]));
    }
}
