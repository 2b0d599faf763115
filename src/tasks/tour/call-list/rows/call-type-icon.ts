const icons = ['home', 'construct', 'help-circle-outline', 'help-circle'];

/** The symbol for the number of a task type; those that a customer has added are parcels to us. */
export function callTypeIcon(taskType: number | undefined): string {
  return icons[taskType ?? -1] ?? 'cube';
}
