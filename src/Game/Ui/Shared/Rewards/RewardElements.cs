using System.Numerics;
using Tarnhook.Features.Coupons;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Rewards: <c>panel.Put(RewardElements.List, Fill)</c>.</summary>
public static class RewardElements
{
    /// <summary>Where a reward comes from, and how that is called.</summary>
    static readonly (string State, string Key)[] labels =
    [
        ("None", ""),
        ("SkillTree", "reward.fromSkill"),
        ("Vip", "reward.fromVip"),
        ("Duplicate", "reward.duplicate"),
        ("Coupon", "reward.fromCoupon"),
        ("Draft", "reward.draft"),
        ("Subscription", "reward.fromSubscription"),
    ];

    /// <summary>Behind what stands out among the others.</summary>
    internal static readonly PanelLook Golden = Skin.Tile with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };
    static readonly PanelLook Green = Skin.Tile with { Top = Skin.Green.Light, Bottom = Skin.Green.Body };

    /// <summary>One reward, for an <see cref="Features.Rewards.IPackElementModel"/>.</summary>
    public static readonly Template<RewardElementWithAction> Element = new("shared/reward", ui => Build(ui));

    /// <summary>The same without a tile: the thing itself, where its place says what it is for.</summary>
    public static readonly Template<RewardElementWithAction> Bare = new(
        "shared/reward-bare",
        ui => Build(ui, isBare: true)
    );

    /// <summary>The same for a place that several share: small as they are there, one still sees which are the clan's.</summary>
    public static readonly Template<RewardElementWithAction> Shared = new(
        "shared/reward-small",
        ui => Build(ui, isBare: true, clanSign: 84)
    );

    /// <summary>The same with its name below.</summary>
    public static readonly Template<RewardElementWithAction> Named = new(
        "shared/reward-named",
        ui => Build(ui, isBare: true, isNamed: true)
    );

    public static Vector2 SizeOf(bool isNamed) => new(180, isNamed ? 246 : 200);

    static RewardElementWithAction Build(Node ui, bool isBare = false, bool isNamed = false, float clanSign = 44)
    {
        ui.Place(Centre(180, SizeOf(isNamed).Y));
        var tile = ui.Tile(Top(200), Skin.Tile);
        tile.ClickSound = null;
        var face = tile.Get<TileFace>()!;
        if (isBare)
            face.Tint = Colour.White with { A = 0 };
        var lure = Preview(tile, out var lureGround, out var lureIcon)
            .Add(new LurePreviewElement { ground = lureGround, lure = lureIcon });
        lureIcon.Node.Euler = new(0, 0, 16);
        var rod = Preview(tile, out var rodGround, out var rodIcon);
        var stars = rod.Text(Spot(0, 1, 60, 40).Inset(10, 8, 0, 0), Skin.Text.Small.Edged());
        var rodElement = rod.Add(
            new RodPreviewElement
            {
                backgroundGradient = rodGround,
                starAmount = stars,
                rodIcon = rodIcon,
            }
        );
        var icon = tile.IconElement(isBare ? Fill.Inset(4, 4, 4, 24) : Fill.Inset(20, 14, 20, 52));
        if (isBare && icon.iconImage.Component is { } picture)
            (picture.Effect, picture.Keep) = (PaintEffect.Raised, true);
        var amount = tile.Text(Bottom(52).Inset(8, 0, 8, 0).Up(4), Skin.Text.Value.Sized(42).Edged());
        var plate = tile.Panel(Top(36).Inset(14, 0, 14, 0).Up(16), Skin.Label).Node;
        var label = plate.Text(Fill.Inset(10, 0, 10, 0), Skin.Text.Small).Node.Add(new PhraselText());
        // Over the word for it.
        var coupon = tile.Put(CouponPreviewElement.Element, Spot(.5f, 1, 200, 90).Turn(.5f, 1).Up(30));
        coupon.Node.Scale = new(.7f);
        coupon.Node.Active = false;
        var upgrade = tile.Tile(Spot(1, 1, 56, 56).Inset(0, -10, -10, 0), Skin.Upgrade);
        upgrade.Icon(Fill.Inset(11, 11, 11, 11), "up");
        var achieved = tile.Icon(Spot(0, 1, 50, 50).Inset(-10, -10, 0, 0), "check");
        var clan = tile.Icon(Spot(0, 0, clanSign, clanSign).Inset(-6, 0, 0, -6), "clan");
        return new()
        {
            achieved = achieved,
            clanReward = clan,
            couponElement = coupon,
            showName = isNamed,
            nameText = isNamed ? ui.Phrase(Bottom(40).Inset(-6, 0, -6, 0), Skin.Text.Small.Sized(25).Edged()) : null,
            icon = icon,
            button = tile,
            actionButton = upgrade,
            amountText = amount,
            previewHandlers =
            [
                ui.Add(new LurePreviewHandler { previewElement = lure }),
                ui.Add(new RodPreviewHandler { previewElement = rodElement }),
                tile.Child(Fill.Inset(5, 5, 5, 5), "Own picture").Add(new RewardKindPreviewHandler()),
            ],
            claimAnimation = ui.Sequence(
                Step.Scale(tile, 1.18f, .12f, Curve.EaseOut),
                Step.Scale(tile, 1, .2f, Curve.OutBack)
            ),
            slotStateSwitch = ui.Switch("Default", "Golden", "Green")
                .Change(
                    face,
                    f => f.Look,
                    (f, look) => f.Look = look,
                    null,
                    Skin.Tile,
                    ("Golden", Golden),
                    ("Green", Green)
                ),
            labelStateSwitch = ui.Switch([.. labels.Select(l => l.State)])
                .Show(plate, [.. labels.Skip(1).Select(l => l.State)])
                .Change(label, t => t.TranslationId, (t, key) => t.TranslationId = key, null, "", labels),
        };
    }

    /// <summary>A coloured ground with a picture on it, inside the rim of the tile.</summary>
    static Node Preview(INode tile, out Box ground, out LoadableImage picture)
    {
        var preview = tile.Child(Fill.Inset(5, 5, 5, 5), "Preview");
        ground = preview.Add(
            new Box
            {
                Radius = 24,
                RampAngle = 90,
                CatchesPointer = false,
            }
        );
        picture = preview.Image(Fill.Inset(10, 6, 10, 44));
        preview.Active = false;
        return preview;
    }

    /// <summary>A row in the middle of its place, for a <see cref="RewardListController"/>.</summary>
    public static readonly Template<RewardListView> List = new(
        "shared/reward-list",
        ui =>
        {
            ui.Place(Centre(1000, 200));
            ui.Add(new HorizontalGroup { Spacing = 20, Align = new(.5f, .5f) });
            return new() { rewardElement = Bare, rewardsContainer = ui.Add(new LayoutGroupViewContainer()) };
        }
    );

    extension(INode ui)
    {
        /// <summary>The same row, larger: for windows that are about what lies in it.</summary>
        public RewardListView Rewards(At at, float scale) =>
            ui.Child(at, "Rewards").Put(List, Centre(1000 / scale, 200)).Sized(scale);
    }

    static RewardListView Sized(this RewardListView list, float scale)
    {
        list.Node.Scale = new(scale);
        return list;
    }
}
