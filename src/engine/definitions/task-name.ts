/**
 * The name of an operation. Documents write it in any case, and sometimes with a dash too many; an earlier version has stored
 * steps without one as null.
 */
export function toTaskName(impl?: string | null): string {
  return (impl ?? '').toLowerCase().split('-').filter(Boolean).join('-');
}
