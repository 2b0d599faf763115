/**
 * The codes jump from 0 to 3; 1 and 2 are no members.
 */
export enum EnumMaterialOrderStatus {
  enummaterialorderstatus_open = 0,
  enummaterialorderstatus_partiallycomplete = 3,
  enummaterialorderstatus_complete = 4,
  enummaterialorderstatus_confirmed = 5,
}
