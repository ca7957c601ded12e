using Tarnhook.Gear;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Somebody in a ranking.</summary>
/// <param name="Points">As they are shown.</param>
public sealed record RankingRowModel(int Place, PlayerProfileModel Player, string Points) : IModel
{
    /// <summary>What this place wins.</summary>
    public IconModel? Reward { get; init; }

    /// <summary>The one that he has fished with, where that matters. A press on it shows it.</summary>
    public RodModel? Rod { get; init; }

    /// <summary>The mark of his fish, for one that is not like others of its kind.</summary>
    public ILoadEntry? Variant { get; init; }
}

/// <summary>Shows a <see cref="RankingRowModel"/>. A press on it opens the card of the player.</summary>
public sealed class RankingRowView : BaseView<RankingRowModel>
{
    const float Width = 820;

    public required RankingPlaceElement place;
    public required PlayerProfileView player;
    public required Label points;
    public required IconElementCanvas reward;
    public required RodThumbnailElement rod;
    public required FishVariantBadgeElement variant;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isMeStateSwitch;

    protected override void OnModelChanged(RankingRowModel? oldModel, RankingRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        points.Text = newModel.Points;
        reward.Node.Active = newModel.Reward is not null;
        reward.Setup(newModel.Reward);
        // What there is stands side by side, from the right edge on.
        float taken = newModel.Reward is null ? 28 : 100;
        points.Node.Place(Right(130).Along(-taken));
        taken += 140;
        rod.Node.Active = newModel.Rod is not null;
        if (newModel.Rod is not null)
        {
            rod.Setup(new NewRodThumbnailModel(newModel.Rod));
            rod.Node.Place(Centre(200, 200).Along(Width / 2 - taken - 40));
            taken += 88;
        }
        variant.Setup(new() { BadgeImage = newModel.Variant, HasBadge = newModel.Variant is not null });
        if (newModel.Variant is not null)
        {
            variant.Node.Place(Right(44).High(44).Along(-taken));
            taken += 52;
        }
        player.Node.Place(Fill.Inset(98, 8, taken, 8));
        isMeStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.Player.IsCurrentPlayer));
    }

    public static readonly Template<RankingRowView> Row = new(
        "shared/ranking-row",
        ui =>
        {
            ui.Place(Centre(Width, 100));
            var ground = ui.Panel(Fill, Skin.Well);
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var rod = ui.SmallRod(Centre(200, 200));
            return new()
            {
                button = button,
                rod = rod,
                variant = ui.Put(FishVariantBadgeElement.Element, Right(44).High(44)),
                place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(16)),
                player = ui.Put(PlayerProfileView.Row, Fill.Inset(98, 8, 260, 8)),
                points = ui.Text(Right(130).Along(-100), Skin.Text.Value.Sized(34).ToRight),
                reward = ui.IconElement(Right(72).High(72).Along(-14)),
                isMeStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}

/// <inheritdoc cref="RankingRowModel"/>
public sealed class RankingRowController : BaseController<RankingRowView, RankingRowModel, TarnhookContext>
{
    readonly PlayerProfileController player = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.player, Model.Player);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.rod.Clicked, Context.Game.GearManager.OpenRodInfo);
        Dispatcher.RegisterEvent(View.button.OnClick, () => Context.Game.PlayerManager.OpenPlayerCard(Model.Player));
    }

    /// <summary>For a list: <c>View.ranking.Setup(RankingRowController.List(this, rows))</c>.</summary>
    public static Adapter List(IController window, IEnumerable<RankingRowModel> rows) =>
        new TkUniformListAdapter<RankingRowController, RankingRowView, RankingRowModel, TarnhookContext>(
            window,
            RankingRowView.Row,
            rows
        );
}
