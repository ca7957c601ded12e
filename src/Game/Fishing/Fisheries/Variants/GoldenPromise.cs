using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>What a bait is for: one in so many fish comes up golden. A press shows that fish in all its colours.</summary>
public sealed class GoldenPromise : Component
{
    public required TkButton button;
    public required LoadableImage icon;
    public required Label text;

    /// <summary>The lure of the fish that is shown; none where there is no promise.</summary>
    public LureModel? Fish { get; private set; }

    public OrderedDelegate Pressed { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        button.OnClick.AddListener(Pressed.Invoke);
    }

    /// <summary>Hidden for everything that is no bait.</summary>
    public void Show(Game game, PackAmountElementContentModel? thing) =>
        Show(
            game,
            thing is { Type: PackElementType.BAIT_PE, PackId: { } id }
                ? game.BaitManager.Model.Baits.GetValueOrDefault(id)
                : null
        );

    public void Show(Game game, BaitModel? bait)
    {
        Fish = bait is null ? null : game.FishVariantManager.FishFor(bait);
        Node.Active = Fish is not null;
        if (Fish is null)
            return;
        icon.Setup(Fish.Fish!.Variants.Values.First(each => each.Enabled).Icon?.ToDefaultEntry());
        text.Text = Chance(bait!);
    }

    /// <summary>"1 in 10 is golden"</summary>
    public static string Chance(BaitModel bait) => Say("variants.chance", bait);

    /// <summary>"1 in 10"</summary>
    public static string OneIn(BaitModel bait) => Say("variants.one-in", bait);

    /// <summary>A bait that is there for something else has only its name.</summary>
    static string Say(string key, BaitModel bait) =>
        bait.LevelContent.ChancesForVariant1 is > 0 and var share
            ? Phrasel.GetPhrasel(key, (int)MathF.Round(1 / share))
            : Phrasel.GetPhrasel(LiveContent.GetBait(bait.Id)!.TranslationId);

    public static readonly Template<GoldenPromise> Element = new(
        "fish/golden-promise",
        ui =>
        {
            ui.Place(Centre(250, 112));
            ui.Add(new HitBox());
            ui.Rays(Centre(190, 190).Up(12), Skin.Sun with { A = .5f });
            return new()
            {
                button = ui.Add(new TkButton()),
                icon = ui.Image(Top(86).Wide(180)),
                text = ui.Text(Bottom(34), Skin.Text.Value.Sized(25).In(Skin.Gold.Deep)),
            };
        }
    );
}
