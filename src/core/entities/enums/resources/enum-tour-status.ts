/**
 * Apart from 0, the values are powers of two, not consecutive numbers.
 */
export enum EnumTourStatus {
  tourstatus_none = 0,
  tourstatus_fixed = 1,
  tourstatus_workstart = 16,
  tourstatus_workend = 32,
  tourstatus_paused = 64,
  tourstatus_workendcanceled = 128,
}
