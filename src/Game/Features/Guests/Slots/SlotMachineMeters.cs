using Tarnhook.Assets;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>The greatest that a machine gives, for as long as it takes to believe it.</summary>
public sealed class JackpotView : Component
{
    const float Counting = 1.2f,
        Whole = 3.2f;

    public required Node rays;
    public required PhraselText word;
    public required SimpleRewardElement won;
    public required Particles confetti;

    /// <summary>Ends when everybody has seen what it is; the reward then still stands there, to fly from.</summary>
    public async Task<BaseRewardElement> Celebrate(ClaimableRewardModel reward, CancellationToken token)
    {
        var model = ModelHandlers.PackModelHandlerInstance.Convert(reward.Summary.Items[0]);
        won.Setup(model);
        Node.Active = true;
        confetti.Play();
        await Sequence.RunAsync(
            this,
            token,
            Step.Scale(rays, .001f, 0),
            Step.Scale(word, .001f, 0),
            Step.Scale(rays, 1, .4f, Curve.EaseOut),
            Step.Join(Step.Scale(word, 1, .4f, Curve.OutBack)),
            Step.Join(Step.Value(0, 1, Counting, share => won.SetupAmount((int)(model.Amount * share)), Curve.EaseOut)),
            Step.Call(confetti.Play),
            Step.Punch(won, .15f, .3f),
            Step.Wait(Whole - Counting - .3f)
        );
        return won;
    }

    public static readonly Template<JackpotView> Scene = new(
        "guests/jackpot",
        ui =>
        {
            ui.Place(Fill);
            ui.Active = false;
            ui.Add(new CanvasGroup { BlocksPointer = false });
            ui.Box(Fill, Skin.Ink with { A = .6f });
            var rays = ui.Rays(Centre(1700, 1700), Skin.Sun with { A = .4f }).Node;
            var thing = ui.Child(Centre(320, 320).Up(-10), "Won");
            return new()
            {
                rays = rays,
                word = ui.Phrase(Centre(1500, 180).Up(270), Skin.Text.Praise.Sized(138), "slots.jackpot"),
                won = thing.Add(
                    new SimpleRewardElement
                    {
                        icon = thing.IconElement(Fill),
                        amountText = thing.Text(Bottom(130).Wide(900).Up(-130), Skin.Text.Hero.Edged()),
                    }
                ),
                confetti = ui.Child(Centre(10, 10).Up(200)).Add(Confetti.Burst()),
            };
        }
    )
    {
        Example = view =>
        {
            view.Node.Active = true;
            view.won.icon.Setup(
                new(AssetBundleEntryModel.Create("icons", "coin").ToDefaultEntry(), null, isAnimated: false)
            );
            view.won.amountText!.Text = $"{81_810:N0}";
        },
    };
}

/// <summary>The meter: every pull fills it, and at its mark it pays.</summary>
public sealed class SlotMachinePowerMeterView : Component
{
    const float Time = .6f;

    public required SurePanel panel;

    SlotMeter shown;

    public BaseRewardElement RewardElement => panel.reward;

    public void Show(SlotMeter meter)
    {
        shown = meter;
        // Behind the last mark only the points are left.
        panel.reward.Node.Active = panel.title.Node.Active = panel.left.Node.Active = meter.Next is not null;
        if (meter.Next?.Reward?.FirstPackElement is { } next)
        {
            panel.reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(next));
            panel.title.Text = Phrasel.GetPhrasel(panel.reward.Model.TranslationId ?? "");
        }
        Tell(meter.Points);
    }

    public TkButton AllButton => panel.all;

    void Tell(float points)
    {
        panel.Tell(points, shown.Required);
        panel.left.Text = Phrasel.GetPhrasel("slots.left", shown.Required - (int)points);
    }

    public async Task Climb(SlotMeter to, CancellationToken token)
    {
        float from = shown.Points;
        shown = to;
        await Sequence.RunAsync(this, token, Step.Value(from, to.Points, Time, Tell, Curve.EaseInOut));
        token.ThrowIfCancellationRequested();
    }

    public static readonly Template<SlotMachinePowerMeterView> Panel = new(
        "guests/slot-meter",
        ui =>
        {
            ui.Place(Centre(410, 290));
            return new() { panel = ui.SurePanel("wheel.sure") };
        }
    );
}
