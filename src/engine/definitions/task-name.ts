/** The name of an operation. Documents write it in any case, and sometimes with a dash too many. */
export function toTaskName(impl = ''): string {
  return impl.toLowerCase().split('-').filter(Boolean).join('-');
}
