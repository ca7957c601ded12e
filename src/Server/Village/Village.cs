/*
 * Keeps what the player has built and learned, starts upgrades and studies, and ends them when
 * their time has come. Upgrade and Research check, take the goods and store a Job; Due then names
 * the earliest end, and Beat ends that job through Finish, which SpeedUp and GrowUp use as well.
 * Learned carries the bonuses of fields back into building times, reading times and the number of
 * jobs at once. Mend brings the stored state in line with the design and the clock, and lookups by
 * level rely on that.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Village;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;
using Study = Tarnhook.Protocol.ResearchFieldProto.TypeProto;

namespace Tarnhook.Server.Village
{
    /// <summary>The player's houses, what grows in them, and what has been found out in the library.</summary>
    public sealed partial class Village : PlayerPart
    {
        /// <summary>
        /// Keyed by house id, and no entry means level 0. Starting a job in Building leaves the
        /// level as it is; it rises when the job is finished.
        /// </summary>
        public Dictionary<string, int> Levels { get; set; } = [];
        public Dictionary<string, Job> Building { get; set; } = [];
        public Dictionary<string, int> Fields { get; set; } = [];
        public Dictionary<string, Job> Studies { get; set; } = [];
        public Dictionary<string, Barn> Barns { get; set; } = [];

        GameModelProto Design => World.Content.Root;
        VillageSettingsProto Settings => Design.villageSettings ?? new();

        /// <summary>The harbour house stands already, and there is something to begin with.</summary>
        public override void Begin()
        {
            foreach (var house in Design.houseTable.Where(house => house.type == HouseTypeProto.MAIN_HOUSE))
                Levels[house.id!] = 1;
            Player.Wallet["timber"] += 60;
        }

        /// <summary>
        /// Jobs and orders that have no place in the design are dropped because Beat, PriceOf and
        /// Fetch look the design up and count on finding it.
        /// </summary>
        public override void Mend()
        {
            // What the design has dropped, or lets grow no further.
            foreach (var gone in Building.Keys.Where(id => !CanGrow(id)).ToList())
                Building.Remove(gone);
            foreach (var gone in Studies.Keys.Where(id => !CanBeRead(id)).ToList())
                Studies.Remove(gone);
            Queue.RemoveAll(order => Find(order.Item) == null);
            // A clock that was set back makes nobody wait longer than the whole job takes.
            foreach (
                var job in Building
                    .Values.Concat(Studies.Values)
                    .Where(job => job.End > World.Now.AddSeconds(job.Seconds))
            )
                job.End = World.Now.AddSeconds(job.Seconds);
            // A barn that began later than now would have a negative time to grow in, so it begins
            // now.
            foreach (var barn in Barns.Values.Where(barn => barn.Since > World.Now))
                barn.Since = World.Now;
            // Plan moves each order whose start lies after now: when the clock was set back an
            // hour, the first begins at once and the others follow it.
            Plan();
        }

        /// <summary>
        /// False for an unknown house as well as for one at its last level. While it is true,
        /// levels[LevelOf(house)] exists.
        /// </summary>
        bool CanGrow(string house) =>
            Design.houseTable.Find(each => each.id == house) is { levels.Count: var most } && LevelOf(house) < most;

        bool CanBeRead(string field) =>
            Design.researchFieldTable.Find(each => each.id == field) is { levels.Count: var most }
            && Fields.GetValueOrDefault(field) < most;

        void MustBeOpen() =>
            RefusedException.Unless(Player.Has(LockedFeatureType.VILLAGE_LOCK), "the village is closed");

        HouseProto House(string? id) =>
            Design.houseTable.Find(house => house.id == id) ?? throw new RefusedException($"no house \"{id}\"");

        ResearchFieldProto Field(string? id) =>
            Design.researchFieldTable.Find(field => field.id == id) ?? throw new RefusedException($"no field \"{id}\"");

        public int LevelOf(string? house) => house is null ? 0 : Levels.GetValueOrDefault(house);

        /// <summary>What the library has added to something so far.</summary>
        float Learned(Study what, string? goods = null) =>
            Design
                .researchFieldTable.Where(field =>
                    field.type == what && (string.IsNullOrEmpty(field.resourceId) || field.resourceId == goods)
                )
                .Sum(field => field.levels.Take(Fields.GetValueOrDefault(field.id!)).LastOrDefault()?.bonusValue ?? 0);

        /// <summary>
        /// The bonus is cut to a whole number: 1 from the settings and 1.5 learned make two
        /// builders.
        /// </summary>
        int Builders => (int)Settings.parallelHouseUpgrades + (int)Learned(Study.PARALLEL_HOUSE_UPGRADE);
        int Readers => (int)Settings.parallelFieldResearches + (int)Learned(Study.PARALLEL_FIELD_RESEARCH);

        int TimeOf(HouseLevelProto level) => Sooner(level.upgradeTimeInSeconds, Study.HOUSE_UPGRADE_SPEED);

        int TimeOf(ResearchFieldLevelProto level) => Sooner(level.researchTimeInSeconds, Study.FIELD_RESEARCH_SPEED);

        /// <summary>
        /// For each field Learned takes the bonus of the level reached, not the sum of its levels.
        /// The result is rounded up: 100 seconds with a bonus of 0.5 become 67.
        /// </summary>
        int Sooner(uint seconds, Study by) => (int)Math.Ceiling(seconds / (1 + Learned(by)));

        // What is ready becomes so by itself, in the order in which it was.
        (DateTimeOffset End, string Id, bool IsHouse)? Next =>
            Building
                .Select(job => (job.Value.End, Id: job.Key, IsHouse: true))
                .Concat(Studies.Select(job => (job.Value.End, Id: job.Key, IsHouse: false)))
                .OrderBy(job => job.End)
                .Select(job => ((DateTimeOffset, string, bool)?)job)
                .FirstOrDefault();

        /// <summary>
        /// Null while nothing is built or read. Workshop orders have no part in it, since IsReady
        /// only compares their end with the clock.
        /// </summary>
        public override DateTimeOffset? Due => Next?.End;

        /// <summary>
        /// Ends one job, the earliest; Due then points to the next. Finish gets the time at which
        /// the job ended, not World.Now, so a late beat does not shift when a new barn begins.
        /// </summary>
        public override void Beat()
        {
            if (Next is not var (end, id, isHouse))
                return;
            if (isHouse)
                Finish(House(id), end);
            else
                Finish(Field(id), end);
        }

        void Finish(HouseProto house, DateTimeOffset when)
        {
            Building.Remove(house.id!);
            // Settling comes before the new level is stored, so that the time up to the end of the
            // job still belongs to the old level.
            Settle(house.id!, when);
            int level = Levels[house.id!] = LevelOf(house.id) + 1;
            // Only the step from 0 to 1 opens a barn; later levels keep the one that is there.
            if (house.type == HouseTypeProto.FARM && level == 1)
                Barns[house.id!] = new() { Since = when };
            Player.Did(new(DeedKind.HouseUpgraded, house.id!) { Level = level });
        }

        void Finish(ResearchFieldProto field, DateTimeOffset when)
        {
            Studies.Remove(field.id!);
            // A field's bonus can be bound to a resource, so the farms are settled while the old
            // field level stands. The other way round, the new bonus would reach back in time.
            foreach (var farm in Design.farmTable)
                Settle(farm.id!, when);
            int level = Fields[field.id!] = Fields.GetValueOrDefault(field.id!) + 1;
            Player.Did(new(DeedKind.FieldResearched, field.id!) { Level = level });
        }

        /// <summary>One level more for a house that is free, and can be paid.</summary>
        public HouseDetails Upgrade(string? id)
        {
            MustBeOpen();
            var house = House(id);
            // The current level is the index of the next one: a house at level 0 takes levels[0].
            // At the last level there is no such entry, and the upgrade is refused.
            var level = house.levels.ElementAtOrDefault(LevelOf(id)) ?? throw new RefusedException("it has grown up");
            RefusedException.Unless(IsHere(house), "it is away");
            RefusedException.Unless(!Building.ContainsKey(house.id!), "it is growing already");
            RefusedException.Unless(house.accessibleDuringUpgrade || !IsBusy(house), "somebody works there");
            // A house outside the limit needs no builder: busy ones do not hold it up, and it is
            // not counted against others.
            RefusedException.Unless(
                !house.countToUpgradeLimit || Building.Keys.Count(other => House(other).countToUpgradeLimit) < Builders,
                "all builders are busy"
            );
            MustHave(level.houseRequirementIds, level.researchFieldRequirementIds);
            // Nothing is taken before the last check, so a refusal above costs no goods.
            Pay(level.upgradePrices);
            Building[house.id!] = Job.From(World.Now, TimeOf(level));
            return Describe(house);
        }

        /// <summary>
        /// The whole queue counts, so an order that is ready but not yet fetched still keeps the
        /// workshop busy.
        /// </summary>
        bool IsBusy(HouseProto house) =>
            house.type switch
            {
                HouseTypeProto.WORKSHOP => Queue.Count > 0,
                HouseTypeProto.LIBRARY => Studies.Count > 0,
                _ => false,
            };

        /// <summary>
        /// The ids name rows of the requirement tables, not houses or fields themselves. Lacking
        /// looks at houses before fields, and the refusal names the first that falls short.
        /// </summary>
        void MustHave(List<string> houses, List<string> fields)
        {
            if (Lacking(houses, fields) is { } lacking)
                throw new RefusedException($"{lacking} has to come further first");
        }

        /// <summary>A house or a field that is not yet as far as one of these steps asks.</summary>
        string? Lacking(List<string> houses, List<string> fields) =>
            Design
                .houseRequirementTable.Find(need => houses.Contains(need.id!) && LevelOf(need.houseId) < need.level)
                ?.houseId
            ?? Design
                .researchFieldRequirementTable.Find(need =>
                    fields.Contains(need.id!) && Fields.GetValueOrDefault(need.researchFieldId!) < need.level
                )
                ?.researchFieldId;

        void Pay(IEnumerable<SinglePriceModelProto> prices)
        {
            foreach (var price in prices)
                Player.Wallet.Take(price.resource!, price.price);
        }

        /// <summary>Whoever presses in the last second finds it done, and pays nothing.</summary>
        public HouseDetails SpeedUp(string? id)
        {
            var house = House(id);
            if (Building.GetValueOrDefault(house.id!) is not { } job)
            {
                RefusedException.Unless(LevelOf(id) > 0, "nobody has built there");
                return Describe(house);
            }
            // The price has to be reckoned before Finish, which removes the job and raises the
            // level by which the step is looked up.
            Pay([PriceOf(job, house.levels[LevelOf(id)])]);
            Finish(house, World.Now);
            return Describe(house);
        }

        SinglePriceModelProto PriceOf(Job job, HouseLevelProto level) =>
            PriceOf(job, level.upgradeSpeedUpPrice!, TimeOf(level));

        SinglePriceModelProto PriceOf(Job job, ResearchFieldLevelProto level) =>
            PriceOf(job, level.researchSpeedUpPrice!, TimeOf(level));

        /// <summary>What it costs now to have a job done at once.</summary>
        /// <param name="seconds">That it would take if it began now: the window reckons with them, too.</param>
        SinglePriceModelProto PriceOf(Job job, SinglePriceModelProto full, int seconds) =>
            new()
            {
                id = full.id,
                resource = full.resource,
                price = Rules.Village.SpeedUp.Price(
                    full.price,
                    seconds,
                    job.Left(World.Now),
                    (int)Settings.updateSpeedUpPriceEverySeconds
                ),
            };

        public LibraryDetails Research(string? id)
        {
            MustBeOpen();
            var field = Field(id);
            var library = Design.houseTable.Find(house => house.type == HouseTypeProto.LIBRARY);
            // LevelOf(null) is 0, so this refuses a design without a library as well as a library
            // not yet built, and the lines below can count on having one.
            RefusedException.Unless(LevelOf(library?.id) > 0, "there is no library");
            RefusedException.Unless(
                library!.accessibleDuringUpgrade || !Building.ContainsKey(library.id!),
                "the library is being built"
            );
            var level =
                field.levels.ElementAtOrDefault(Fields.GetValueOrDefault(field.id!))
                ?? throw new RefusedException("all of it is known");
            RefusedException.Unless(!Studies.ContainsKey(field.id!), "somebody reads about it already");
            RefusedException.Unless(Studies.Count < Readers, "all desks are taken");
            // One level in each parent is enough here; MustHave asks for the higher levels that a
            // step may name.
            RefusedException.Unless(
                field.parentIds.TrueForAll(parent => Fields.GetValueOrDefault(parent) > 0),
                "something else comes first"
            );
            MustHave(level.houseRequirementIds, level.researchFieldRequirementIds);
            if (level.researchPrice is { } price)
                Pay([price]);
            Studies[field.id!] = Job.From(World.Now, TimeOf(level));
            return DescribeLibrary();
        }

        /// <inheritdoc cref="SpeedUp"/>
        public LibraryDetails SpeedUpResearch(string? id)
        {
            var field = Field(id);
            if (Studies.GetValueOrDefault(field.id!) is not { } job)
            {
                RefusedException.Unless(Fields.GetValueOrDefault(field.id!) > 0, "nobody has read about it");
                return DescribeLibrary();
            }
            Pay([PriceOf(job, field.levels[Fields.GetValueOrDefault(field.id!)])]);
            Finish(field, World.Now);
            return DescribeLibrary();
        }

        /// <summary>
        /// Drops a running job and settles up to now before the level changes, without payment or a
        /// deed. The level is held within the design: 9 becomes 5 in a house of five levels. TryAdd
        /// leaves a barn that is already there untouched.
        /// </summary>
        [Command("Brings a house to a level")]
        public void SetHouse(string house, int level)
        {
            var design = House(house);
            Building.Remove(house);
            Settle(house, World.Now);
            Levels[house] = Math.Clamp(level, 0, design.levels.Count);
            if (design.type == HouseTypeProto.FARM)
                Barns.TryAdd(house, new() { Since = World.Now });
        }

        [Command("Brings a field of the library to a level")]
        public void SetField(string field, int level) =>
            Fields[Field(field).id!] = Math.Clamp(level, 0, Field(field).levels.Count);

        /// <summary>
        /// Grows as far as such a village is when its owner has come so far, by the rules but at once. There is something
        /// to build left, and goods for it.
        /// </summary>
        public void GrowUp()
        {
            // The main house gets a level every five of its owner.
            int height = (Player.Profile.Level - 8) / 5;
            // Owner level 18 is the first that counts: (18 - 8) / 5 is 2, which allows the main
            // house level 2 and the others level 1. Level 17 gives 1, and nothing happens.
            if (!Player.Has(LockedFeatureType.VILLAGE_LOCK) || height < 2)
                return;
            // The search starts over after each step, houses first, because a new level can meet
            // what another house or field asks for. Each turn raises something that is below its
            // bound, so the loop ends.
            while (true)
                if (Design.houseTable.Find(IsBehind) is { } house)
                    Finish(house, World.Now);
                else if (Design.researchFieldTable.Find(IsUnread) is { } field)
                    Finish(field, World.Now);
                else
                    break;

            // The first comparison guards the index further down: below levels.Count there is a
            // next level. The pattern with var fits anything and only gives that level a name.
            bool IsBehind(HouseProto house) =>
                LevelOf(house.id)
                    < Math.Min(height - (house.type == HouseTypeProto.MAIN_HOUSE ? 0 : 1), house.levels.Count)
                && IsHere(house)
                && house.levels[LevelOf(house.id)] is var next
                && Lacking(next.houseRequirementIds, next.researchFieldRequirementIds) is null;
            // Fields stay one level behind the library: at library level 4 they go up to 3.
            // Without a library the bound is -1, and nothing is read.
            bool IsUnread(ResearchFieldProto field) =>
                Fields.GetValueOrDefault(field.id!)
                    < Math.Min(
                        LevelOf(Design.houseTable.Find(house => house.type == HouseTypeProto.LIBRARY)?.id) - 1,
                        field.levels.Count
                    )
                && field.parentIds.TrueForAll(parent => Fields.GetValueOrDefault(parent) > 0);

            // The dearest single price of each resource decides, not the sum: a highest price of
            // 200 brings 300. Houses at their last level add no price, and resources that the
            // settings do not list are left out.
            foreach (
                var prices in Design
                    .houseTable.SelectMany(house =>
                        house.levels.ElementAtOrDefault(LevelOf(house.id))?.upgradePrices ?? []
                    )
                    .Concat(Design.workshopItemTable.SelectMany(item => item.craftPrices))
                    .GroupBy(price => price.resource!)
                    .Where(prices => Settings.resourceIds.Contains(prices.Key))
            )
                Player.Wallet[prices.Key] += prices.Max(price => price.price) * 3 / 2;
            // Comes after the growing, because quests about houses and fields are measured by the
            // levels reached.
            Player.VillageQuests.CatchUp();
        }

        /// <summary>Whoever reads about something has to know what it builds on.</summary>
        public void SetParents(string field)
        {
            // A parent at level 0 gets 1 and a higher one keeps its level, but its own parents are
            // visited in both cases. The walk ends at fields without parents, so parents must not
            // form a circle.
            foreach (var parent in Field(field).parentIds)
            {
                if (Fields.GetValueOrDefault(parent) == 0)
                    SetField(parent, 1);
                SetParents(parent);
            }
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Village.Village Village => Part<Village.Village>();
    }
}
