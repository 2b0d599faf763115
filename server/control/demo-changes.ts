import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { type WorkflowName, workflowNames } from '../demo/workflows';
import { FormatError } from '../messages/format-error';
import { isRecord } from '../messages/json-values';
import type { DemoWorld } from './demo-world';
import type { PlannedAnswer } from './planned-answers';

/** What a trial may change. All of it can come at once and is done in this order. */
export interface DemoChanges {
  /** Everything is as it was at the start: data, users, plans, and nothing was received. */
  readonly reset?: true;
  readonly workflow?: WorkflowName;
  /** It keeps values in its own way, refuses changes of finished calls and fails for seconds now and then. */
  readonly isOdd?: boolean;
  /** Every credential is refused with 401 until the next login. */
  readonly refusesCredentials?: boolean;
  /** User to new password. */
  readonly passwords?: Readonly<Record<string, string>>;
  /** Web service to its next answers; an empty list takes back what was planned. */
  readonly answers?: Readonly<Record<string, PlannedAnswer | readonly PlannedAnswer[]>>;
  /** Entity to record id to changed fields; null deletes the record, and an unknown id makes one. */
  readonly records?: Readonly<Record<string, Readonly<Record<string, EntityRecord | null>>>>;
  /** What the workflow editor says to every phone in its live preview. */
  readonly preview?: object;
}

type Change<Name extends keyof DemoChanges> = (
  value: NonNullable<DemoChanges[Name]>,
  world: DemoWorld,
) => void;

const changes: { readonly [Name in keyof Required<DemoChanges>]: Change<Name> } = {
  reset: (_value, world) => world.reset(),
  workflow: (name, world) => {
    if (!workflowNames.includes(name))
      throw new FormatError('workflow', `knows ${workflowNames.join(' and ')}, not ${JSON.stringify(name)}`);
    world.workflow = name;
  },
  isOdd: (isOdd, { records }) => {
    records.isOdd = isOdd === true;
  },
  refusesCredentials: (refuses, world) => {
    world.refusesCredentials = refuses === true;
  },
  passwords: (passwords, { accounts }) => {
    for (const [user, password] of Object.entries(passwords)) {
      if (!accounts.setPassword(user, password)) throw new FormatError(`passwords/${user}`, 'is no user');
    }
  },
  answers: (planned, { answers }) => {
    for (const [service, plan] of Object.entries(planned)) {
      const plans = [plan].flat() as PlannedAnswer[];
      plans.forEach((each) => checkPlan(each, `answers/${service}`));
      answers.set(service, plans);
    }
  },
  records: (entities, { records }) => {
    for (const [entity, changed] of Object.entries(entities)) {
      for (const [text, fields] of Object.entries(changed)) {
        const id = records.readId(entity, text);
        if (fields === null) records.remove(entity, id);
        else if (!records.change(entity, id, fields)) records.create(entity, id, fields);
      }
    }
  },
  preview: (message, { preview }) => preview.send(message),
};

export function applyChanges(request: unknown, world: DemoWorld): void {
  if (!isRecord(request)) throw new FormatError('body', 'is no record');
  const unknown = Object.keys(request).find((name) => !Object.hasOwn(changes, name));
  if (unknown) throw new FormatError(unknown, `is none of ${Object.keys(changes).join(', ')}`);
  for (const [name, change] of Object.entries(changes)) {
    if (request[name] != null) (change as Change<keyof DemoChanges>)(request[name] as never, world);
  }
}

const planMembers: readonly (keyof PlannedAnswer)[] = [
  'times',
  'containing',
  'delay',
  'connection',
  'status',
  'result',
  'fields',
  'body',
  'applied',
];

function checkPlan(plan: unknown, place: string): void {
  if (!isRecord(plan)) throw new FormatError(place, 'is no record');
  const unknown = Object.keys(plan).find((name) => !(planMembers as readonly string[]).includes(name));
  if (unknown) throw new FormatError(`${place}/${unknown}`, `is none of ${planMembers.join(', ')}`);
}
