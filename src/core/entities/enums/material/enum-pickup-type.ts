/**
 * Three kinds of pickup, with 0 as the default.
 */
export enum EnumPickupType {
  pickup_type_default_id = 0,
  pickup_type_pickup_id = 1,
  pickup_type_old_device_id = 2,
}
