using System.Globalization;
using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>What comes along lies on the deck while the player waits for a bite. A press tells how much it does.</summary>
public sealed class MinigameUseEffectPanel : BaseUpdatableView<MinigameUseEffectPanelModel>
{
    /// <summary>Of more the last one is the rod, which tells of all that is left.</summary>
    const int Most = 4;
    const float Size = 50,
        Step = 146,
        Height = Size + 50;

    static readonly LoadEntry rod = LoadEntry.CreateFromResource("icons/rod");

    public required IReadOnlyList<(TkButton Button, LoadableImage Icon, Label Name)> things;

    /// <summary>Around the charge of a rod, as long as it lasts.</summary>
    public required SuperchargeTimerElement charge;

    public static readonly Template<MinigameUseEffectPanel> Element = new(
        "fight/effects",
        ui =>
        {
            ui.Place(Centre(Most * Step, Height));
            return new()
            {
                charge = SuperchargeTimerElement.Build(ui, Centre(Size + 22, Size + 22)),
                things =
                [
                    .. Enumerable
                        .Range(0, Most)
                        .Select(_ =>
                        {
                            var button = ui.Button(Centre(Step, Height), Colour.White with { A = 0 });
                            return (
                                button,
                                button.Image(Top(Size).Wide(Size)),
                                button.Text(Bottom(Height - Size).Inset(4, 0, 4, 0), NameStyle)
                            );
                        }),
                ],
            };
        }
    );

    static TextStyle NameStyle => Skin.Text.Small.Edged() with { Align = new(.5f, 1), LineHeight = 1, Wrap = true };

    public override void OnModelUpdated()
    {
        var shown = Math.Min(Most, Model.Effects.Count);
        foreach (var (place, (button, icon, name)) in things.Index())
        {
            button.Node.Active = place < shown;
            if (place >= shown)
                continue;
            button.Node.Onward = (place - (shown - 1) / 2f) * Step;
            icon.Setup(IsRest(place) ? rod : Model.Effects[place].Icon?.ToDefaultEntry());
            name.Text = IsRest(place)
                ? Phrasel.GetPhrasel("mainScreen.more", Model.Effects.Count - place)
                : Title(Model.Effects[place].Name);
        }
        // Where the rod tells of all that is left, its charge is a part of that.
        var charged = Model.Effects.ToList().FindIndex(effect => effect.Charge is not null);
        charge.Show(charged < 0 ? null : Model.Effects[charged].Charge);
        if (charged >= 0)
            charge.Node.AnchoredPosition =
                things[Math.Min(charged, Most - 1)].Button.Node.AnchoredPosition + new Vector2(0, (Height - Size) / 2);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var (place, (button, _, _)) in things.Index())
            Listen(button.OnClick, () => Explain(button, place));
    }

    /// <summary>They are laid down one after the other.</summary>
    protected override void OnModelChanged(MinigameUseEffectPanelModel? oldModel, MinigameUseEffectPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var (place, (button, _, _)) in things.Index())
            Sequence.Run(
                button,
                Engine.Step.Scale(button, 0, 0),
                Engine.Step.Wait(.08f * place),
                Engine.Step.Scale(button, 1, .3f, Curve.OutBack)
            );
    }

    static string Left(FightEffect effect) =>
        effect.Charge is { } charge ? $"({Timer.RemainingTimeToString(charge.EndTime.TimeToEnd, false)})" : "";

    /// <summary>Elsewhere some of them stand behind their value.</summary>
    static string About(FightEffect effect) => effect.About is { Length: > 0 } about ? ": " + about : "";

    static string Title(string name) =>
        name is [var first, .. var rest] ? char.ToUpper(first, CultureInfo.CurrentCulture) + rest : name;

    /// <summary>Whoever asks for the last one hears in grey of what is no help this time.</summary>
    string Idle() =>
        Model.Idle.Any()
            ? $"<color=#8A8470>{Phrasel.GetPhrasel("fight.idle", string.Join(", ", Model.Idle.Select(each => each.Name).Distinct()))}</color>"
            : "";

    bool IsRest(int place) => place == Most - 1 && Model.Effects.Count > Most;

    void Explain(TkButton button, int place) =>
        ControlAccess?.Overlay?.ToggleTooltip(
            TooltipModel.CreateWithText(
                button,
                string.Join(
                    "\n",
                    Model
                        .Effects.Skip(place)
                        .Take(IsRest(place) ? int.MaxValue : 1)
                        .Select(effect =>
                            $"{Title(effect.Name)} {effect.Value} {Left(effect)}".TrimEnd() + About(effect)
                        )
                        .Append(place == Math.Min(Most, Model.Effects.Count) - 1 ? Idle() : "")
                        .Where(line => line != "")
                ),
                false
            ),
            nonBlocking: true
        );
}

/// <summary>The same beside the fight.</summary>
[FightPanel(FightPlace.Deck, FightStage.Waiting)]
sealed class EffectsFightPanel
    : FightPanel<
        MinigameUseEffectPanel,
        MinigameUseEffectPanelModel,
        MinigameUseEffectPanelModel,
        MinigameUseEffectPanelController,
        TarnhookContext
    >
{
    protected override Template<MinigameUseEffectPanel> Template => MinigameUseEffectPanel.Element;

    /// <summary>Also while there is nothing to show: some things are told with the fish.</summary>
    protected override MinigameUseEffectPanelModel? ModelOf(MinigameModel fight) =>
        fight.EffectPanelActive && LiveContent.Settings.UseStaticPanel ? fight.EffectPanelModel : null;
}

/// <inheritdoc cref="MinigameUseEffectPanel"/>
public sealed class MinigameUseEffectPanelController
    : BaseController<MinigameUseEffectPanel, MinigameUseEffectPanelModel, TarnhookContext>;
