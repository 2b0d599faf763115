const uuidPattern = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

export function createUuid(): string {
  return crypto.randomUUID();
}

export function isUuid(text: string | null | undefined): boolean {
  return uuidPattern.test(text ?? '');
}
