/**
 * What another part of the application does for an operation. While that part is missing, the operation fails with a
 * line in the log, and the workflow waits at it.
 */
export function present<Service>(service: Service | null, operation: string): Service {
  if (!service) throw new Error(`${operation}: this version of the application has no part for it yet`);
  return service;
}
