#pragma once

#include "SolidModel.h"

// What missions are about, by how far its motion has come, from 0 to 1. All that is alive or runs begins anew
// then.
namespace Things
{
// The brood's
SolidModel Egg(float time);
SolidModel GreatEgg(float time); // breathes in until 1
SolidModel Cell(float time);
SolidModel BroodMachine(float time);
SolidModel LightDrinker(float time); // the large one
SolidModel Heart(float time);
SolidModel Embryo(float time); // dead at 1
SolidModel Scar(float time);
SolidModel Mouth(float time);
SolidModel Nest(float time);      // the way down, four cells wide
SolidModel NestLid(float time);   // breathes, then opens
SolidModel SmallNest(float time); // opens
SolidModel ShieldSide(float time);
SolidModel FalseNeighbour(float time); // in a hat
SolidModel BluePod(float time);
SolidModel PurplePod(float time);
SolidModel RedPod(float time);
SolidModel Worm(float time);
SolidModel WormsMine(float time);

// Ours
SolidModel BoilerDevice(float time);
SolidModel Uplink(float time);
SolidModel Beacon(float time);
SolidModel AirSampler(float time);
SolidModel Seismograph(float time);
SolidModel Horn(float time);
SolidModel Spectroscope(float time);
SolidModel Jammer(float time);
SolidModel Charge(float time);
SolidModel Flare(float time);
SolidModel Parachute(float time); // comes down until 0.4, then folds up

// Ours, to be laid down
SolidModel Mine(float time);
SolidModel Blister(float time);
SolidModel Screamer(float time);
SolidModel Thumper(float time);
SolidModel Flipper(float time);
SolidModel Camera(float time);
SolidModel SurveyBeacon(float time);
SolidModel Shield(float time); // grows until 0.6, then shimmers
SolidModel Bomb(float time);   // grows until 0.4, then pulses

// Other people's
SolidModel Generator(float time);
SolidModel Pump(float time);
SolidModel BroodCrate(float time);
SolidModel Totem(float time); // falls at 1
SolidModel Van(float time);
SolidModel ArmouredCar(float time);
SolidModel SquadCar(float time);
SolidModel SteamedCar(float time);
SolidModel Switch(float time);
SolidModel DustBin(float time);

// What moves on its own in a place: a cell is CELL_WIDTH wide, and doors are as high as four levels.
SolidModel SteelDoor(float time); // a cell wide
SolidModel WideSteelDoor(float time);
SolidModel GlassDoor(float time);   // all others are two cells wide
SolidModel ShutterGate(float time); // but for this one, which closes four
SolidModel TempleDoor(float time);
SolidModel StoneSlab(float time); // a cell wide
SolidModel WideStoneSlab(float time);
SolidModel FleshDoor(float time);
SolidModel BroodDoor(float time);
SolidModel ArmouredBroodDoor(float time);
SolidModel LiftFloor(float time);
SolidModel Turret(float time);
SolidModel ShieldGenerator(float time);
SolidModel Boulder(float time);
SolidModel SmallBoulder(float time);
SolidModel Colossus(float time); // falls
SolidModel Guardian(float time);
SolidModel StoneBridge(float time);
SolidModel Drill(float time); // turns
SolidModel BoneBridge(float time);

// The plague's generator: the core fills with breath until 1, and drops fall from the shells then.
SolidModel PlagueMound(float time);
SolidModel DeadPlagueMound(float time);
SolidModel PlagueCore(float time);
SolidModel UpperLeftShell(float time);
SolidModel UpperRightShell(float time);
SolidModel LowerLeftShell(float time);
SolidModel LowerRightShell(float time);

// Over the portal of a hive
SolidModel PortalArm(float time);
SolidModel PortalBeam(float time);
SolidModel PortalBulbs(float time);

// The machines of nests. Blades reach over two cells along x.
SolidModel Cleaver(float time);
SolidModel Sickle(float time);
SolidModel SawBlade(float time);
SolidModel Axe(float time);
SolidModel Comb(float time);
SolidModel Lance(float time);
SolidModel Stamper(float time); // falls on two cells by two
SolidModel Jaw(float time);     // bites along z
SolidModel CircularSaw(float time);
SolidModel Squeezer(float time);
SolidModel ManTrap(float time);
SolidModel Grinder(float time);

// Things to carry
SolidModel Key(float time);
SolidModel SampleBox(float time);
SolidModel Disc(float time);
SolidModel ClayTablet(float time);
SolidModel StoneKnife(float time);
SolidModel GoldenAnkh(float time);
SolidModel Scroll(float time);
SolidModel Statue(float time);
SolidModel MedicalReport(float time);
SolidModel Folder(float time);
SolidModel SteelCase(float time);
SolidModel Vial(float time);

// Creatures, small enough for a case
SolidModel Initiate(float time);
SolidModel Kindred(float time);
SolidModel Satyr(float time);
SolidModel Spawn(float time);
SolidModel Titan(float time);
} // namespace Things
