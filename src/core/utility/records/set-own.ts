/** Sets a member whose name comes from data: assigned plainly, "__proto__" would change the prototype. */
export function setOwn<T>(record: Record<string, T>, name: string | number, value: T): void {
  if (name !== '__proto__') record[name] = value;
  else Object.defineProperty(record, name, { value, configurable: true, enumerable: true, writable: true });
}
