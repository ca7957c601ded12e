using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Somebody has won something for everybody: each of the clan takes it once, as long as it lasts.</summary>
public sealed class ClanWallRewardElement : ClanPostElement
{
    const int MostItems = 3;

    public required CompositeRewardElement[] rewardItems;
    public required TkButton claimButton;

    /// <summary>Says why it can't be had any more.</summary>
    public required TkButton expiredButton;
    public required TkButton likeButton;
    public required Label likes;

    [States("READY_TO_CLAIM", "EXPIRED", "RECEIVED", "MINE")]
    public required TarnhookStateSwitch claimRewardStateSwitch;

    public Action<ClanLikeMessage>? LikeClicked { get; set; }
    public Action<ClanWallRewardWallMessage>? ClaimClicked { get; set; }
    public Action<RewardData>? RewardClicked { get; set; }

    internal const float Height = 176;

    public static readonly Template<ClanWallRewardElement> Post = new(
        "clans/gift",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var plate = ui.Panel(Fill.Inset(104, 4, 100, 4), Plate);
            var claim = plate.Button(Spot(1, 0, 236, 76).Along(-98).Up(20), Skin.Gold, "claim");
            var over = plate.Button(Spot(1, 0, 236, 76).Along(-98).Up(20), Colour.White with { A = 0 });
            over.Phrase(Fill, Skin.Text.Label.In(Skin.OnPaper), "clan.gift.over");
            var taken = plate.Icon(Spot(1, 0, 64, 64).Along(-180).Up(26), "check");
            return new()
            {
                face = PostFace.Of(ui),
                time = ui.Add(new PostTime { Text = plate.Text(PostTime.Corner, PostTime.Style) }),
                name = plate.Text(Top(56).Inset(26, 8, 100, 0), Skin.Text.Value.In(Skin.OnPaper).Sized(28).ToLeft),
                rewardItems = [.. Enumerable.Range(0, MostItems).Select(i => Item(plate, i))],
                claimButton = claim,
                expiredButton = over,
                likeButton = plate.RoundButton(Right(64).High(64).Along(-18).Up(12), "heart"),
                likes = plate.Text(Right(64).High(32).Along(-18).Up(-44), Skin.Text.Label.In(Skin.OnPaper)),
                claimRewardStateSwitch = ui.Switch("READY_TO_CLAIM", "EXPIRED", "RECEIVED", "MINE")
                    .Show(claim, "READY_TO_CLAIM")
                    .Show(over, "EXPIRED")
                    .Show(taken, "RECEIVED"),
            };
        }
    );

    static CompositeRewardElement Item(INode ui, int index)
    {
        const float Size = .5f;
        var item = ui.Put(RewardElements.Bare, Spot(0, 0, 180, 200).Along(-14 + index * 108).Up(-44));
        item.Node.Scale = new(Size, Size, 1);
        return item;
    }

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var item in rewardItems)
            item.RewardClicked.Add(reward => RewardClicked?.Invoke(reward));
    }

    protected override string NameOf(ClanWallMessage post) => (post as ClanWallRewardWallMessage)?.Text ?? "";

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke((ClanWallRewardWallMessage)Model));
        Listen(
            expiredButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(expiredButton, "clan_notification_boos_hunt_tooltip", true),
                    nonBlocking: true
                )
        );
        Listen(likeButton.OnClick, () => LikeClicked?.Invoke((ClanLikeMessage)Model));
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var items = (newModel as ClanWallRewardWallMessage)?.Content.Reward is { } reward
            ? ModelHandlers.PackModelHandlerInstance.Convert(reward).ToList()
            : [];
        foreach (var (i, element) in rewardItems.Index())
        {
            element.Node.Active = i < items.Count;
            if (i < items.Count)
                element.Setup(items[i]);
        }
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        if (Model is not ClanWallRewardWallMessage post)
            return;
        likes.Text = post.LikeCount > 0 ? $"{post.LikeCount}" : "";
        likeButton.Interactable = post.LikeAvailable;
        claimRewardStateSwitch.ChangeState(
            post.WasRewardClaimed ? "RECEIVED"
            : post.RewardAvailable ? "READY_TO_CLAIM"
            : post.IsPlayerTalking ? "MINE"
            : "EXPIRED"
        );
    }
}
