const milesPerMeter = 0.000621371192;
const metersPerMile = 1609.344;

export function metersToMiles(meters: unknown): number {
  return numberOrZero(meters) * milesPerMeter;
}

export function metersToKilometers(meters: unknown): number {
  return numberOrZero(meters) / 1000;
}

export function kilometersToMeters(kilometers: unknown): number {
  return numberOrZero(kilometers) * 1000;
}

export function milesToMeters(miles: unknown): number {
  return numberOrZero(miles) * metersPerMile;
}

function numberOrZero(value: unknown): number {
  return Number(value) || 0;
}
