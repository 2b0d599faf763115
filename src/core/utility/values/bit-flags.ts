export function hasFlags(value: number, ...flags: readonly number[]): boolean {
  return flags.every((flag) => (value & flag) === flag);
}

export function setFlag(value: number, flag: number): number {
  return value | flag;
}

export function clearFlag(value: number, flag: number): number {
  return value & ~flag;
}
