using System.Globalization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A place in a ranking, or several that are treated alike.</summary>
public sealed class RankingPlaceModel(int minPlace, int maxPlace) : UpdatableModel
{
    public RankingPlaceModel(int place)
        : this(place, place) { }

    public int MinPlace { get; private set; } = minPlace;
    public int MaxPlace { get; private set; } = maxPlace;

    public void Update(int minPlace, int maxPlace)
    {
        (MinPlace, MaxPlace) = (minPlace, maxPlace);
        NotifyChanged();
    }
}

/// <summary>A medal for the first three, a number for the others.</summary>
public sealed class RankingPlaceElement : BaseElement<RankingPlaceModel>
{
    /// <summary>From here on nobody has a place.</summary>
    public const int MAX_POSITION = 1000000;

    public Label? positionText;
    public bool addDotToPlaceNumber = true;

    [States("1", "2", "3", "off")]
    public StateSwitchPro? stateSwitch;

    /// <summary><c>ui.Put(RankingPlaceElement.Template, Left(64)).Setup(new(place))</c></summary>
    public static readonly Template<RankingPlaceElement> Template = new(
        "shared/ranking-place",
        ui =>
        {
            ui.Place(Centre(64, 64));
            var medal = ui.Panel(Fill, Skin.Tile with { Radius = 999 });
            return new()
            {
                positionText = ui.Text(Fill.Inset(4, 4, 4, 4), Skin.Text.Value.Edged()),
                addDotToPlaceNumber = false,
                stateSwitch = ui.Switch("1", "2", "3", "off")
                    .Show(medal, "1", "2", "3")
                    .Change(
                        medal,
                        m => m.Look,
                        (m, look) => m.Look = look,
                        null,
                        Skin.Tile,
                        ("1", Medal("#FFEB94", "#F5A91E")),
                        ("2", Medal("#F4FAFB", "#9DB4BC")),
                        ("3", Medal("#FFC79A", "#B9642C"))
                    ),
            };
        }
    )
    {
        Example = view => view.Setup(new(2)),
    };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        var (first, last) = (Model.MinPlace, Model.MaxPlace);
        var state = first == last ? first.ToString(CultureInfo.InvariantCulture) : "off";
        if (stateSwitch.Live is { } medal)
            medal.ChangeState(medal.Uses(state) ? state : "off");
        if (positionText.Live is { } text)
            text.Text =
                first != last ? $"{first}–{last}."
                : first is < 1 or >= MAX_POSITION ? "-"
                : addDotToPlaceNumber ? $"{first}."
                : $"{first}";
    }

    static PanelLook Medal(string top, string bottom) =>
        Skin.Tile with
        {
            Radius = 999,
            Top = Colour.Hex(top),
            Bottom = Colour.Hex(bottom),
        };
}
