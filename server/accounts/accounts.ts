import { randomUUID } from 'node:crypto';

export interface User {
  readonly id: string;
  readonly password: string;
  /** The `Engineer` record that stands for this user. */
  readonly engineerNr: number;
  /** Gets a session id at login, which then takes the place of the password. */
  readonly usesSessions?: boolean;
  readonly isLocked?: boolean;
  readonly workflow?: 'none' | 'broken';
  /** The first synchronisation after a login fails. */
  readonly failsFirstSync?: boolean;
}

/** Who may log in, and by what a request shows that its sender did. */
export class Accounts {
  private readonly users: Map<string, User>;
  private readonly sessions = new Map<string, string>();

  constructor(users: readonly User[]) {
    this.users = new Map(users.map((user) => [user.id, user]));
  }

  get all(): readonly User[] {
    return [...this.users.values()];
  }

  find(id: string): User | undefined {
    return this.users.get(id);
  }

  login(id: string, password: string): User | undefined {
    const user = this.users.get(id);
    return user?.password === password ? user : undefined;
  }

  openSession(user: User): string {
    const session = randomUUID();
    this.sessions.set(session, user.id);
    return session;
  }

  /** False when there is no such user. */
  setPassword(id: string, password: string): boolean {
    const user = this.users.get(id);
    if (user) this.users.set(id, { ...user, password });
    return user !== undefined;
  }

  /** The user whom the header "Authorization" names, with the right password or a session that was given out. */
  identify(authorization: string): User | undefined {
    const [scheme, credential = ''] = authorization.split(' ');
    if (scheme === 'Bearer') return this.users.get(this.sessions.get(credential) ?? '');
    if (scheme !== 'Basic') return undefined;
    const [, id, password] = /^([^:]*):(.*)$/s.exec(Buffer.from(credential, 'base64').toString('utf8')) ?? [];
    const user = this.login(id, password);
    return user?.usesSessions ? undefined : user;
  }
}
