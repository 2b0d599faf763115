/** Names that stand where an entity's stands and whose values come from elsewhere than the entity store. */
export const PseudoEntity = {
  /** What the last finished task left behind. */
  Output: 'Output',
  /** The process that a text belongs to. */
  Process: 'Process',
  /** Whether the device is online. */
  Device: 'Device',
  /** The fields of the screen's form. */
  Values: 'Values',
} as const;
