/**
 * Unknown is 0 and no is 2, so both answers are truthy.
 */
export enum EnumTaskElevatorForUse {
  enumtaskelevatorforuse_unknown = 0,
  enumtaskelevatorforuse_yes = 1,
  enumtaskelevatorforuse_no = 2,
}
