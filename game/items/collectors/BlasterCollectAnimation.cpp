/*
 * Flies a copy of a collected cube's picture to its collector and reports the landing.
 * StartAnimation copies the look, tells the collector that a cube is under way and registers the
 * flight, but moves nothing yet. In LateUpdate the manager takes the gathered flights, grouped by
 * CollectorId, works out the bounds of their cells and calls TakeOff, which picks the path from
 * the board or from a special item. Both paths end in Land.
 */
#include "game/items/collectors/BlasterCollectAnimation.h"

#include "game/items/base/ItemParts.h"
#include "game/items/collectors/CollectorItem.h"
#include "game/items/mechanics/sending/FlightPath.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr int Steps = 20, FlyingOrder = 1600, MergedOrder = 2000, OrdersOfRow = 100;
constexpr float Drop = 2.2f, Speed = 13, SpeedOfNearOnes = 11, Near = 3;
constexpr float ColumnDelay = 0.04f, MergedDelay = 0.1f, FinalScale = 0.8f;

/// A fifth of the way, and lower: the flight dips before it rises.
FlightPath DipTo(Vec3 from, Vec3 to, float depth, float speed)
{
    // The control point lies a fifth along the way and lower by depth times the distance. From (0,
    // 0) to (0, 10) with depth 0.5 it is (0, 2) less 5, so (0, -3).
    Vec3 middle = Lerp(from, to, 0.2f) - Vec3{0, depth * (to - from).Length()};
    return FlightPath::Curve(from, middle, to, Steps).WithSpeed(speed);
}

}  // namespace

const Template BlasterCollectAnimation::Flight("CubeToCollector", [](Object& object) {
    auto& flight = object.Add<BlasterCollectAnimation>();
    flight.CurrentSpriteRenderer = object.Add<SpriteRenderer>();
    flight.Shadow = AddFlightShadow(object, {0.12f, -0.2f});
});

void BlasterCollectAnimation::StartAnimation(Item& cube, CollectorItem& collector, Cell* from, bool merged)
{
    isSpecialItem = merged;
    ReferencedCell = from;
    TargetPosition = collector.CollectTarget();
    GetObject().SetPosition(cube.GetObject().Position());
    // A pooled object comes back shrunk to FinalScale by its last flight.
    GetObject().SetLocalScale(1);
    CurrentSpriteRenderer->sprite = SharedImageLibrary::GetGoalSpriteByItemType(cube.GetItemType());
    cube.GetSorting().ApplyTo(*CurrentSpriteRenderer);
    Shadow->sprite = CurrentSpriteRenderer->sprite;
    // The shadow stays unseen until CastShadow fades it in at takeoff.
    Shadow->SetAlpha(0);
    // Must come before the landing is reported, since the collector counts this cube as under way
    // from here on.
    collector.StartCollectingItem();
    // The collector may be gone by the time the cube lands; then nothing is counted.
    Carry(*collector.CurrentLevel->Attempt, [collector = LifeRef<CollectorItem>(collector)] {
        if (collector) collector->OnItemCollectCompleted();
    });
    BlasterCollectManager::Instance().Register(*this, collector.CollectorId);
}

void BlasterCollectAnimation::TakeOff(const CollectData& batch, int index, int count)
{
    if (isSpecialItem)
        FlyFromSpecialItem(index, count);
    else
        FlyFromBoard(batch);
}

void BlasterCollectAnimation::FlyFromBoard(const CollectData& batch)
{
    Object& cube = GetObject();
    const Cell* cell = ReferencedCell.Get();
    // With cells from X 2 to 5, a cube at X 4 is column 2 from the left and waits 0.08 s, or
    // column 1 from the right and waits 0.04 s. Without a cell it leaves at once.
    int column = !cell ? 0 : batch.StartFromLeft ? cell->X - batch.MinX : batch.MaxX - cell->X;
    // Higher cubes drop further, so that a column gathers near one height: three rows above the
    // lowest makes 5.2 instead of 2.2.
    float drop = Drop + (cell ? float(cell->Y - batch.MinY) : 0), delay = float(column) * ColumnDelay;
    Vec3 low = cube.Position() - Vec3{0, drop};
    FlightPath path =
        DipTo(low, TargetPosition, 0.5f, (TargetPosition - low).Length() < Near ? SpeedOfNearOnes : Speed);
    CurrentSpriteRenderer->order += FlyingOrder;
    CastShadow(CurrentSpriteRenderer->order - OrdersOfRow * (cell ? cell->Y - batch.MinY : 0) - 1, delay);

    Sequence flight(cube);
    flight.Insert(delay, Tween::MoveY(cube, low.y, drop / Speed).SetEase(Ease::Linear));
    // The curve starts at the low point, so it may begin only when the drop is over. The shrinking
    // shares its start and length.
    flight.Insert(delay + drop / Speed, path.Fly(cube));
    flight.Insert(delay + drop / Speed, Tween::Scale(cube, FinalScale, path.Duration()).SetEase(Ease::InQuad));
    flight.OnComplete([self = LifeRef<BlasterCollectAnimation>(this)] { self->Land(); });
}

void BlasterCollectAnimation::FlyFromSpecialItem(int index, int count)
{
    Object& cube = GetObject();
    // Of three flights, index 2 leaves at once, index 1 after 0.1 s and index 0 after 0.2 s.
    float delay = float(count - 1 - index) * MergedDelay;  // the last one first
    FlightPath path = DipTo(cube.Position(), TargetPosition, 1, Speed);
    // Set, not added to, so that a higher index lies on top and the topmost cube leaves first. All
    // shadows lie beneath the whole stack.
    CurrentSpriteRenderer->order = MergedOrder + index;
    CastShadow(MergedOrder - 1, delay);

    Sequence flight(cube);
    flight.Insert(delay, path.Fly(cube));
    flight.Insert(delay, Tween::Scale(cube, FinalScale, path.Duration()).SetEase(Ease::InQuad));
    flight.OnComplete([self = LifeRef<BlasterCollectAnimation>(this)] { self->Land(); });
}

void BlasterCollectAnimation::CastShadow(int order, float delay)
{
    Shadow->SetOrder(Layer::Mechanics, order);
    Tween::Fade(*Shadow, FlightShadow, 0.1f).SetDelay(delay);
}

void BlasterCollectAnimation::Land()
{
    // Delivered before recycling, because the pool may then hand this object to another cube.
    Deliver();
    ObjectPool::Recycle(this);
}

BlasterCollectManager& BlasterCollectManager::Instance()
{
    BlasterCollectManager* manager = InstanceOrNull();
    return manager ? *manager : Object::Create("BlasterCollectManager").Add<BlasterCollectManager>();
}

void BlasterCollectManager::Register(BlasterCollectAnimation& flight, int collectorId)
{
    flights[collectorId].push_back(flight);
}

void BlasterCollectManager::LateUpdate()
{
    // The map is emptied before the loop, so a flight registered during takeoff waits for the next
    // LateUpdate and cannot disturb the iteration.
    for (auto& [collector, batch] : std::exchange(flights, {})) {
        // Flights that ended since they registered are dropped, as front() and the calls below
        // need live ones.
        std::erase_if(batch, [](const auto& flight) { return !flight; });
        if (batch.empty()) continue;
        std::vector<Cell*> cells;
        for (auto& flight : batch)
            cells.push_back(flight->ReferencedCell.Get());
        CollectData data(cells, batch.front()->TargetPosition);
        for (int i = 0; i < int(batch.size()); ++i)
            batch[std::size_t(i)]->TakeOff(data, i, int(batch.size()));
    }
}

}  // namespace game
