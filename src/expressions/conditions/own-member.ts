/** A member that the record itself holds; what it inherits, such as "constructor", is not there. */
export function ownMember(record: unknown, name: string): unknown {
  return hasMember(record, name) ? record[name] : undefined;
}

export function hasMember(record: unknown, name: string): record is Readonly<Record<string, unknown>> {
  return typeof record === 'object' && record !== null && Object.hasOwn(record, name);
}
