using System.Globalization;
using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A card of bonanza: its back, or the fish behind it with the points that it brought.</summary>
public sealed class BonanzaCardElement : BaseElement<BonanzaRoundFishModel>
{
    const float TurnTime = .16f;

    public required CardParts front;
    public required LoadableImage fishIcon;
    public required Node back;
    public required Label points;
    public required Node used;
    public required Node stillThere;

    bool isOpen;

    /// <summary>In the round a card that is not used lies face down; where it is turned it is seen.</summary>
    public bool ShowsHidden { get; set; }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        isOpen = !Model.IsLureUnused || Model.IsStillThere || ShowsHidden;
        (back.Active, front.Node.Active) = (!isOpen, isOpen);
        used.Active = !Model.IsLureUnused && Model.FishingScore == 0;
        stillThere.Active = Model.IsStillThere && !ShowsHidden;
        points.Text = Model.FishingScore > 0 ? PointsText(Model.FishingScore) : "";
        if (Model.Fish is not { } fish)
            return;
        front.Show(Skin.Rarity(fish));
        front.Title.Text = Phrasel.GetPhrasel(fish.TranslationId ?? "");
        fishIcon.Setup(fish.LargeIcon?.ToDefaultEntry());
    }

    public static string PointsText(int points) =>
        Phrasel.GetPhrasel("bonanza.points", points.ToString("N0", CultureInfo.CurrentCulture));

    /// <summary>What the best that the player has landed of it would bring here.</summary>
    public void ShowRecord(PlayerModel player) =>
        points.Text =
            Model.Fish is { } fish && player.Profile.GetFishRecord(fish.Id) is { Points: > 0 } record
                ? Phrasel.GetPhrasel("bonanza.record", $"{BonanzaManager.Counted(fish, record.Points):N0}")
                : "";

    /// <summary>Lies face down for a moment, then turns over.</summary>
    public async Task Turn(float after)
    {
        (back.Active, front.Node.Active) = (true, false);
        var text = points.Text;
        points.Text = "";
        await Sequence.RunAsync(this, default, Step.Wait(after), Narrow(0, Curve.EaseIn));
        if (IsDestroyed)
            return;
        (back.Active, front.Node.Active, points.Text) = (false, true, text);
        Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL);
        await Sequence.RunAsync(this, default, Narrow(1, Curve.OutBack));
    }

    Step Narrow(float width, Curve curve)
    {
        float from = width > 0 ? 0 : 1;
        return Step.Value(from, width, TurnTime, at => Node.Scale = new Vector3(at, 1, 1), curve);
    }

    public static readonly Template<BonanzaCardElement> Card = new(
        "guests/bonanza-card",
        ui =>
        {
            ui.Place(Centre(CardParts.Width, CardParts.Height));
            var card = ui.Card(Fill, Skin.Rarity("BASIC"));
            (card.Copies.Node.Active, card.Level.Node.Parent!.Active) = (false, false);
            card.Title.Node.Place(Bottom(44).Inset(14, 0, 14, 0).Up(64));
            card.Image.Node.Euler = Vector3.Zero;
            // The same as of a perk's card.
            var back = ui.Picture(Fill, "gear/card-back");
            (back.Mode, back.CatchesPointer, back.Effect) = (PictureMode.Contain, false, PaintEffect.Raised);
            var lost = ui.Box(Fill, Skin.Locked);
            lost.Radius = 26;
            lost.Icon(Centre(110, 110).Up(30), "close");
            var again = ui.Chip(Spot(.5f, 1, 210, 46).Up(20), Skin.Green, "bonanza.again");
            return new()
            {
                front = card,
                fishIcon = card.Image.Node.Add(new LoadableImage()),
                back = back.Node,
                used = lost,
                stillThere = again.Node.Parent!,
                points = ui.Text(Bottom(44).Inset(10, 0, 10, 0).Up(18), Skin.Text.Value.In(Skin.Sun).Edged()),
            };
        }
    );
}
