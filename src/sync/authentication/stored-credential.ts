import { toBoolean } from '../../core/utility/values/to-boolean';
import { type WriteRow } from '../../storage/storage-records';
import { type Credential } from './credential';

type SettingsRecord = Readonly<Record<string, unknown>>;

/** The rows of the table "settings" that keep a credential. */
export function rowsOfCredential({ token, serverUrl, useSessions }: Credential): WriteRow[] {
  const modified = new Date();
  return [
    { id: 'token', data: JSON.stringify({ token, serverUrl }), modified },
    { id: 'useSessions', data: JSON.stringify({ useSessions }), modified },
  ];
}

/** Rows from before the server's address was kept with them belong to the address in use. */
export function credentialOfRows(rows: readonly SettingsRecord[], serverUrlInUse: string): Credential {
  const login = rows.find((row) => 'token' in row);
  const sessions = rows.find((row) => 'useSessions' in row);
  return {
    token: String(login?.['token'] ?? ''),
    serverUrl: String(login?.['serverUrl'] ?? serverUrlInUse),
    useSessions: toBoolean(sessions?.['useSessions']),
  };
}
