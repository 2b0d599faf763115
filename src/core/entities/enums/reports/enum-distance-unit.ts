/**
 * Kilometers are 0 and so falsy; miles are 1.
 */
export enum EnumDistanceUnit {
  enumdistanceunit_kilometer = 0,
  enumdistanceunit_miles = 1,
}
