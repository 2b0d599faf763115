/** The call isn't updated, and the technician knows: the task stays open. */
export class UpdateCallError extends Error {
  override readonly name = 'UpdateCallError';
}
