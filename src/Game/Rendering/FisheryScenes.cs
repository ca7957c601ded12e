namespace Tarnhook.Rendering;

/// <summary>The scenes of all fisheries, which the content names by their address.</summary>
public static class FisheryScenes
{
    public static readonly Template<FisheryScene> Lake = Scene("lake"),
        Reef = Scene("reef"),
        Fjord = Scene("fjord"),
        River = Scene("river"),
        Jungle = Scene("jungle"),
        Ocean = Scene("ocean");

    static Template<FisheryScene> Scene(string fishery) =>
        new(
            $"fishery-{fishery}/scene",
            ui =>
            {
                ui.Place(At.Fill);
                return new FisheryScene { Bundle = $"fishery-{fishery}" };
            }
        );
}
