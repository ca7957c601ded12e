using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>Luck had a hand in a catch: of two fish the heavier one has bitten. A press says so.</summary>
public sealed class GearLuckIcon : Component
{
    public required LoadableImage coin;

    public void Show(bool isActive)
    {
        Node.Active = isActive;
        if (isActive)
            coin.Setup(
                LiveContent
                    .AllBuffs.FirstOrDefault(buff => buff.Type == BuffType.GOOD_LUCK)
                    ?.SmallIcon?.ToDefaultEntry()
            );
    }

    public void Animate() =>
        Sequence.Run(
            coin,
            Step.Scale(coin, .2f, 0),
            Step.Scale(coin, 1.3f, .22f, Curve.EaseOut),
            Step.Turn(coin, new(0, 0, 18), .08f),
            Step.Turn(coin, new(0, 0, -18), .12f),
            Step.Turn(coin, default, .08f),
            Step.Scale(coin, 1, .2f, Curve.OutBack)
        );

    public static GearLuckIcon Build(INode ui, At at)
    {
        var button = ui.Button(at, Colour.White with { A = 0 });
        button.Explains("fight.luck");
        return button.Node.Add(new GearLuckIcon { coin = button.Image(Fill) });
    }
}
