/*
 * Checks ProtoSerializer, which finds a type by a number and then reads or writes values under it.
 * A key comes from GetKeyImpl and is passed to Serialize and Deserialize. The tests pin the order
 * of the keys, the treatment of an object that is handed in to be filled, and the separate rules
 * for enums.
 */
using FishOrLure = Tarnhook.Protocol.ActivationElementCollectionInfo.Type;

namespace Tarnhook.Protocol.Tests;

public class ProtoSerializerTests
{
    [Fact]
    public void Each_type_has_a_key_and_they_follow_the_names()
    {
        Assert.Equal(SchemaFiles.Classes.Count() + SchemaFiles.EnumByName.Count, ProtoSerializer.Count);
        // Case doesn't count in the order: AddedToClan stands before AddHooks, though a capital H
        // sorts before a small e by its code. Content records sort as if they began with
        // "Content.", hence after Consider and before Coupon.
        Type[] inOrder =
        [
            typeof(AccountLinkReply),
            typeof(AddAllLuresRequest),
            typeof(AddedToClanMessage),
            typeof(AddHooksRequest),
            typeof(ConsiderInvitationRequest),
            // Content records stand together, where their namespace would.
            typeof(AbOptionProto),
            typeof(GameModelProto),
            typeof(WorkshopProto),
            typeof(Coupon),
            typeof(WorldFishRecordRequest),
        ];
        Assert.Equal(inOrder, inOrder.OrderBy(ProtoSerializer.GetKeyImpl));
        Assert.Equal(0, ProtoSerializer.GetKeyImpl(inOrder[0]));
        Assert.Equal(-1, ProtoSerializer.GetKeyImpl(typeof(string)));
    }

    [Fact]
    public void A_value_comes_back_as_it_was()
    {
        int key = ProtoSerializer.GetKeyImpl(typeof(MyProfileRequest));
        var bytes = ProtoSerializer.Serialize(key, new MyProfileRequest { backpackHash = "a" });
        var old = new MyProfileRequest();
        // An object that is handed in is filled and returned itself; with null a new one is made.
        Assert.Same(old, ProtoSerializer.Deserialize(key, old, bytes));
        Assert.Equal("a", old.backpackHash);
        Assert.Equal("a", ((MyProfileRequest)ProtoSerializer.Deserialize(key, null, bytes)!).backpackHash);
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Serialize(key, new HelloWorld()));
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Deserialize(key, new HelloWorld(), bytes));
        // A key outside the range isn't an error: writing gives no bytes and reading gives null.
        Assert.Empty(ProtoSerializer.Serialize(ProtoSerializer.Count, old));
        Assert.Null(ProtoSerializer.Deserialize(-1, null, bytes));
    }

    [Fact]
    public void An_enum_stands_for_itself()
    {
        int key = ProtoSerializer.GetKeyImpl(typeof(FishOrLure));
        // Writing puts the tag of field 1 in front, 8 for a varint, while reading below takes the
        // bare number.
        Assert.Equal([8, 2], ProtoSerializer.Serialize(key, FishOrLure.FISH));
        // The old value plays no part in the result and may even be of another enum, but a string
        // is refused.
        Assert.Equal(FishOrLure.FISH, ProtoSerializer.Deserialize(key, DuelResult.DRAW, [2]));
        Assert.Throws<ProtoException>(() => ProtoSerializer.Deserialize(key, null, [4]));
        Assert.Throws<ProtoException>(() => ProtoSerializer.Serialize(key, 99));
        Assert.Throws<InvalidCastException>(() => ProtoSerializer.Deserialize(key, "", [2]));
    }
}
