using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>How often something comes.</summary>
/// <param name="Share">A part of 1.</param>
public sealed record Chance(IPackElementModel Reward, double Share) : IModel
{
    public string Text => Say(Share);

    /// <summary>Rounded no further than to a tenth: whoever adds them up comes to a hundred.</summary>
    public static string Say(double share) => Phrasel.Values.Share((float)share);
}

/// <param name="TitleKey">Of the game that it is about.</param>
public sealed record OddsModel(string TitleKey, IReadOnlyList<Chance> Chances) : IModel
{
    /// <summary>The same thing stands there once, the likeliest first.</summary>
    public static OddsModel Of(string titleKey, IEnumerable<(Content.RewardContentModel? Reward, double Share)> all) =>
        new(
            titleKey,
            [
                .. all.Where(each => each is { Reward.FirstPackElement: not null, Share: > 0 })
                    .GroupBy(each => (each.Reward!.FirstPackElement!.Pack, each.Reward.FirstPackElement.TotalAmount))
                    .Select(same => new Chance(
                        ModelHandlers.PackModelHandlerInstance.Convert(same.First().Reward!.FirstPackElement),
                        same.Sum(each => each.Share)
                    ))
                    .OrderByDescending(each => each.Share),
            ]
        );
}

/// <summary>The chances of a game, for whoever asks.</summary>
public sealed class OddsWindowState
    : BaseWindowState<OddsWindowState, OddsWindowController, OddsWindowView, OddsModel, TarnhookContext>;

/// <inheritdoc cref="OddsWindowState"/>
public sealed class OddsWindowController : BaseMainController<OddsWindowView, OddsModel, TarnhookContext>;

/// <inheritdoc cref="OddsWindowState"/>
public sealed class OddsWindowView : TkMainView<OddsModel>
{
    public required PhraselText about;
    public required ViewContainer chances;

    protected override void OnModelChanged(OddsModel? oldModel, OddsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        about.Setup(newModel.TitleKey);
        chances.Setup(new TkUniformListAdapter<Chance>(ChanceElement.Cell, newModel.Chances));
    }

    [Window(typeof(OddsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<OddsWindowView> Window = new(
        "guests/odds",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1060, 620), "guests.odds", head: Ground.Deck, thing: "help");
            return new()
            {
                closeButton = popup.Close,
                about = popup.Phrase(Top(50).Inset(40, 64, 40, 0), Skin.Text.Label, "guests.odds"),
                chances = popup.List(Fill.Inset(40, 126, 40, 36), Flow.Grid(196, 206)),
            };
        }
    )
    {
        Open = WheelOfFortuneManager.Example(
            (game, wheel) => game.GameStateMachine.ChangeState<OddsWindowState, OddsModel>(wheel.Odds)
        ),
    };
}

/// <inheritdoc cref="Chance"/>
public sealed class ChanceElement : BaseElement<Chance>
{
    public required SimpleRewardElement reward;
    public required Label share;

    public static readonly Template<ChanceElement> Cell = new(
        "guests/chance",
        ui =>
        {
            ui.Place(Centre(196, 206));
            var plate = ui.Panel(Fill.Inset(6, 6, 6, 6), Skin.Well);
            var thing = plate.Child(Spot(.5f, 1, 116, 116).Up(-10), "Reward");
            thing.Add(new HitBox());
            return new()
            {
                reward = thing.Add(
                    new WheelRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(40).Wide(130).Up(-6), Skin.Text.Value.Sized(32).Edged()),
                        button = thing.Add(new TkButton { ClickSound = null }),
                    }
                ),
                share = plate.Text(Bottom(46).Up(10), Skin.Text.Value.In(Skin.Sun)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            reward.button!.OnClick,
            () => Game.Instance.RewardManager.OnRewardClick(new(reward, Model.Reward), ControlAccess)
        );
    }

    protected override void OnModelChanged(Chance? oldModel, Chance newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        reward.Setup(newModel.Reward);
        share.Text = newModel.Text;
    }
}
