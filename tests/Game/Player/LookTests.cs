using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Player;

public sealed class LookTests : IDisposable
{
    readonly Headless engine = new();

    public LookTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
        Asset.RegisterManager(null);
    }

    [Fact]
    public void A_frame_that_moves_and_goes_leaves_its_still_picture_to_those_who_show_that()
    {
        var assets = new GameAssetManager();
        assets.OnCreated();
        Asset.RegisterManager(assets);
        var frame = LiveContent.GetVanityItems(VanityItemType.AvatarFrame).First(item => item.IsAnimated);
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var prize = window.Image(Fill);
        prize.Setup(frame.Graphic!.ToDefaultEntry());
        var worn = window.IconElement(Fill);
        worn.Setup(new IconModelHandler().Convert(frame));
        Assert.True(engine.Until(() => prize.Sprite is not null && worn.prefabImageImage.ObjectInstance is not null));

        worn.Node.Destroy();
        engine.Run(2);
        Assert.Contains(prize.Sprite, AssetFiles.HeldNow<Art>().Select(held => held.Asset));
    }

    [Fact]
    public void A_look_that_moves_is_grey_in_the_cupboard_until_it_is_owned_and_never_on_others()
    {
        var frame = LiveContent.GetVanityItems(VanityItemType.AvatarFrame).First(item => item.IsAnimated);
        var look = new VanityItemModel(frame, isOwned: false, isVisible: true);
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var worn = window.Child(Fill, "Worn by another").IconElement(Fill);
        worn.Setup(look.IconModel.Value);
        var tile = VanityItemView.Tile.Make(window);
        tile.Setup(look);
        engine.Run(2);
        Assert.Equal((PaintEffect.Grey, null), (EffectOf(tile.icon), EffectOf(worn)));

        look.MarkAsOwned();
        engine.Run(2);
        Assert.Null(EffectOf(tile.icon));

        static PaintEffect? EffectOf(IconElementCanvas icon) => icon.prefabImageImage.Component!.Effect;
    }
}
