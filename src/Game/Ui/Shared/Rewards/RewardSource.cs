using System.Globalization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What has brought a reward: something with an icon, a place in a ranking, or both.</summary>
public sealed class RewardSourceModel : IModel
{
    public ILoadEntry? Icon { get; init; }

    /// <summary>0 for none.</summary>
    public int Place { get; init; }
    public bool IsClanRank { get; init; }
    public bool HasIcon => Icon?.IsValid() == true;

    /// <summary>There is something to show.</summary>
    public bool IsEnabled => HasIcon || Place > 0;
}

/// <inheritdoc cref="RewardSourceModel"/>
public sealed class RewardSourceIconElement : BaseElement<RewardSourceModel>
{
    static readonly PanelLook medal = Skin.Tile with { Radius = 999, Rim = Colour.White with { A = .8f } };
    static readonly PanelLook gold = medal with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };
    static readonly PanelLook silver = medal with { Top = Colour.Hex("#F2F7F8"), Bottom = Colour.Hex("#8FA6AE") };
    static readonly PanelLook bronze = medal with { Top = Colour.Hex("#F7C08C"), Bottom = Colour.Hex("#A8602A") };
    static readonly PanelLook clan = medal with { Top = Skin.Blue.Light, Bottom = Skin.Blue.Body };

    public required LoadableImage icon;
    public required Label placeText;

    [States("Clan", "First", "Second", "Third", "Event")]
    public required TarnhookStateSwitch iconStateSwitch;

    public static readonly Template<RewardSourceIconElement> Element = new(
        "shared/reward-source",
        ui =>
        {
            ui.Place(Centre(130, 130));
            var ground = ui.Panel(Fill, medal);
            return new()
            {
                icon = ground.Image(Fill.Inset(18, 18, 18, 18)),
                placeText = ground.Text(Fill.Inset(14, 8, 14, 8), Skin.Text.Title.Sized(72).Edged()),
                iconStateSwitch = ui.Switch("Clan", "First", "Second", "Third", "Event")
                    .Change(
                        ground,
                        g => g.Look,
                        (g, look) => g.Look = look,
                        null,
                        medal,
                        ("Clan", clan),
                        ("First", gold),
                        ("Second", silver),
                        ("Third", bronze)
                    ),
            };
        }
    )
    {
        Example = view => view.Setup(new() { Place = 1 }),
    };

    protected override void OnModelChanged(RewardSourceModel? oldModel, RewardSourceModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        iconStateSwitch.ChangeState(
            newModel.IsClanRank
                ? "Clan"
                : newModel.Place switch
                {
                    1 => "First",
                    2 => "Second",
                    3 => "Third",
                    _ => "Event",
                }
        );
        icon.Node.Active = newModel.HasIcon;
        if (newModel.HasIcon)
            icon.Setup(newModel.Icon);
        placeText.Text = newModel.Place > 0 ? newModel.Place.ToString(CultureInfo.CurrentCulture) : "";
    }
}
