using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>The player and a friend, side by side.</summary>
public sealed class FriendComparisonModel : IModel
{
    public FriendComparisonModel(PlayerModel own, PlayerModel friend)
    {
        (Own, Friend) = (own.Profile, friend.Profile);
        // Fish that both have come first, those in which the friend leads only a little on top: there is most to win.
        Fish =
        [
            .. LiveContent
                .AllFisheries.SelectMany(water => water.Fish)
                .Select(fish => new FishDuelModel(
                    fish,
                    Own.GetFishRecord(fish.Id)?.Weight ?? 0,
                    Friend.GetFishRecord(fish.Id)?.Weight ?? 0
                ))
                .Where(duel => duel.Own > 0 || duel.Friend > 0)
                .OrderByDescending(duel => duel is { Own: > 0, Friend: > 0 })
                .ThenByDescending(duel => duel.Friend > duel.Own)
                .ThenBy(duel => Math.Abs(duel.Own - duel.Friend) / duel.Fish.MaxFishWeight),
        ];
    }

    public PlayerProfileModel Own { get; }
    public PlayerProfileModel Friend { get; }
    public IReadOnlyList<FishDuelModel> Fish { get; }
    public int Won => Fish.Count(duel => duel.Own > duel.Friend);
    public int Lost => Fish.Count(duel => duel.Own < duel.Friend);
}

/// <summary>The heaviest of a species that each of them has caught; 0 for none.</summary>
public sealed record FishDuelModel(FishContentModel Fish, float Own, float Friend) : IModel;

/// <inheritdoc cref="FriendComparisonModel"/>
public sealed class FriendComparisonState
    : BaseWindowState<
        FriendComparisonState,
        FriendComparisonController,
        FriendComparisonView,
        FriendComparisonModel,
        ProfileContext
    >;

/// <inheritdoc cref="FriendComparisonModel"/>
public sealed class FriendComparisonController
    : BaseMainController<FriendComparisonView, FriendComparisonModel, ProfileContext>
{
    readonly PlayerAvatarController own = new(),
        friend = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(own, View.ownFace, Model.Own);
        SetupChild(friend, View.friendFace, Model.Friend);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FishPressed, ShowLure);
    }

    /// <summary>With which the player catches a heavier one.</summary>
    void ShowLure(FishContentModel fish)
    {
        if (Context.Game.PlayerManager.Player.Backpack.TryGetLure(fish.Lure?.Id) is { } lure)
            Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
    }
}

/// <inheritdoc cref="FriendComparisonModel"/>
public sealed class FriendComparisonView : TkMainView<FriendComparisonModel>
{
    public required PlayerAvatarView ownFace;
    public required PlayerAvatarView friendFace;
    public required Label ownName;
    public required Label friendName;
    public required Label score;
    public required ViewContainer fish;

    public OrderedDelegate<FishContentModel> FishPressed { get; } = new();

    [Window(typeof(FriendComparisonState), Size = WindowSize.POPUP)]
    public static readonly Template<FriendComparisonView> Window = new(
        "friends/comparison",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 900), "friends.comparison", face: Ground.CutWater);
            popup.Face!.Line = .3f;
            var names = Skin.Text.Heading.Edged();
            return new()
            {
                closeButton = popup.Close,
                ownFace = popup.Put(PlayerAvatarView.Element, Spot(0, 1, 150, 150).Inset(50, 110, 0, 0)),
                friendFace = popup.Put(PlayerAvatarView.Element, Spot(1, 1, 150, 150).Inset(0, 110, 50, 0)),
                ownName = popup.Text(Spot(0, 1, 270, 56).Inset(216, 156, 0, 0), names.ToLeft),
                friendName = popup.Text(Spot(1, 1, 270, 56).Inset(0, 156, 216, 0), names.ToRight),
                score = popup.Text(Spot(.5f, 1, 260, 110).Inset(0, 130, 0, 0), Skin.Text.Praise),
                fish = popup.List(Fill.Inset(30, 290, 30, 30), Flow.Down(8)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.FriendsManager.Compare("100777"))),
    };

    protected override void OnModelChanged(FriendComparisonModel? oldModel, FriendComparisonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        ownName.Text = Label.Escape(newModel.Own.Name);
        friendName.Text = Label.Escape(newModel.Friend.Name);
        score.Text = string.Create(CultureInfo.CurrentCulture, $"{newModel.Won} : {newModel.Lost}");
        fish.Setup(
            new TkUniformListAdapter<FishDuelModel>(FishDuelElement.Row, newModel.Fish).WithAction(row =>
                ((FishDuelElement)row).Pressed = FishPressed.Invoke
            )
        );
    }
}

/// <summary>A species, with the heavier one in gold. A press goes after it.</summary>
public sealed class FishDuelElement : BaseElement<FishDuelModel>
{
    public required TkButton button;
    public required LoadableImage picture;
    public required PhraselText fishName;
    public required Label own;
    public required Label friend;

    public Action<FishContentModel>? Pressed { get; set; }

    public static readonly Template<FishDuelElement> Row = new(
        "friends/fish-duel",
        ui =>
        {
            ui.Place(Centre(1160, 104));
            ui.Panel(Fill, Skin.Well);
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new()
            {
                button = button,
                picture = button.Image(Centre(96, 96).Along(-170)),
                fishName = button.Phrase(Centre(300, 60).Along(36), Skin.Text.Value.Sized(34).ToLeft),
                own = button.Text(Left(300).Along(30), Skin.Text.Heading.ToLeft),
                friend = button.Text(Right(300).Along(-30), Skin.Text.Heading.ToRight),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Pressed?.Invoke(Model.Fish));
    }

    protected override void OnModelChanged(FishDuelModel? oldModel, FishDuelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Setup(newModel.Fish.LargeIcon?.ToDefaultEntry());
        fishName.Setup(newModel.Fish.TranslationId);
        Show(own, newModel.Own, newModel.Friend);
        Show(friend, newModel.Friend, newModel.Own);
    }

    static void Show(Label label, float weight, float other)
    {
        label.Text = weight > 0 ? Phrasel.Values.WeightConverter.Convert(weight) : "–";
        label.Tint = weight > other ? Skin.Sun : Skin.Quiet;
    }
}
