import type { User } from '../accounts/accounts';

const password = 'demo';

export const demoUsers: readonly User[] = [
  { id: 'R17', password, engineerNr: 5 },
  { id: 'S17', password, engineerNr: 6, usesSessions: true },
  { id: 'L17', password, engineerNr: 8 },
  { id: 'slow', password, engineerNr: 7, failsFirstSync: true },
  { id: 'nowf', password, engineerNr: 5, workflow: 'none' },
  { id: 'badwf', password, engineerNr: 5, workflow: 'broken' },
  { id: 'locked', password, engineerNr: 5, isLocked: true },
];
