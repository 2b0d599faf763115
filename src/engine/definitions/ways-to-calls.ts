/** The steps by which a technician comes to a call. */
export const waysToCalls: readonly string[] = ['call-list', 'select-call', 'load-call-by-id', 'call-pool'];
