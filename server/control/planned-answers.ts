/** What a trial wants the server to do with the next messages of a kind. */
export interface PlannedAnswer {
  /** The number of messages it holds for; 1 when absent. */
  readonly times?: number;
  /** Only for messages whose body has this text. */
  readonly containing?: string;
  /** Milliseconds until the answer goes out. */
  readonly delay?: number;
  /** "cut" closes the line in place of an answer, "silent" leaves it open and says nothing. */
  readonly connection?: 'cut' | 'silent';
  readonly status?: number;
  /** The result code of the answer, in the place where this message has it. */
  readonly result?: number;
  /** Members that are laid over the answer's own. */
  readonly fields?: Readonly<Record<string, unknown>>;
  /** Goes out in place of the whole answer; a text as it stands, anything else as JSON. */
  readonly body?: unknown;
  /**
   * Whether the message does its work. Unless this says otherwise, a message that is refused by `status` or
   * `result` does not, and one whose answer is only late, changed or lost does.
   */
  readonly applied?: boolean;
}

export class PlannedAnswers {
  private readonly plans = new Map<string, PlannedAnswer[]>();

  get all(): Readonly<Record<string, readonly PlannedAnswer[]>> {
    return Object.fromEntries(this.plans);
  }

  add(service: string, ...answers: readonly PlannedAnswer[]): void {
    this.plans.set(service, [...(this.plans.get(service) ?? []), ...answers]);
  }

  /** An empty list takes back what was planned. */
  set(service: string, answers: readonly PlannedAnswer[]): void {
    if (answers.length) this.plans.set(service, [...answers]);
    else this.plans.delete(service);
  }

  take(service: string, body: string): PlannedAnswer | undefined {
    const plans = this.plans.get(service) ?? [];
    const next = plans.find(({ containing = '' }) => body.includes(containing));
    if (!next) return undefined;
    const { times = 1 } = next;
    const left = times > 1 ? [{ ...next, times: times - 1 }] : [];
    this.set(
      service,
      plans.flatMap((plan) => (plan === next ? left : plan)),
    );
    return next;
  }
}

export function takesEffect({ applied, status = 200, result = 0 }: PlannedAnswer): boolean {
  return applied ?? (status === 200 && result === 0);
}
