/** The name of an operation. Documents write it in any case, and sometimes with a dash too many or as null. */
export function toTaskName(impl?: string | null): string {
  return (impl ?? '').toLowerCase().split('-').filter(Boolean).join('-');
}
