import { createMachine, initialTransition, transition } from 'xstate';
import { andThen } from '../../src/engine/operators/run/engine-run';
import type { EngineWorld } from '../../src/engine/operators/run/engine-world';
import { runEngine } from '../../src/engine/operators/run-engine';
import { processOf, workflowOf } from '../../src/engine/operators/workflow.fixture';
import { findCurrentActivity, findCurrentProcess } from '../../src/state/oxel/current-process';
import type { RootElements } from '../../src/state/oxel/definitions/workflow-definitions';
import type { Instance } from '../../src/state/oxel/instances';
import type { OxelEngineStateModel } from '../../src/state/oxel/oxel-engine-state';
import { median } from '../compare';

const elements = 500;
const instances = 300;
const fifthOfFrame = 3;

const world: EngineWorld = {
  getRecord: () => null,
  getActiveResourceNr: () => 1,
  getRecordAt: () => null,
  getEntitiesByContext: () => [],
  isConditionTrue: () => false,
  renderText: String,
  isToBeSettled: () => false,
  whyEmpty: () => undefined,
  tellMistake: () => undefined,
};

/** Screens with a gateway behind each; with the flows between them every round of the loop writes five elements. */
const screens = Array.from({ length: elements / 5 }, (_, index) => index);
const longProcess = processOf(
  'Day',
  { impl: 'root-process' },
  [
    `Start > ${screens.map((index) => `User_${index} > Gate_${index}`).join(' > ')} > End`,
    ...screens.slice(1).map((index) => `Gate_${index - 1} > User_${index} else`),
    ...screens.map((index) => `Gate_${index} > End if never`),
  ].join('\n'),
);

/** Screens in a row, each left by one event. */
const machine = createMachine({
  initial: 'screen0',
  states: Object.fromEntries(
    screens.map((index) => [
      `screen${index}`,
      {
        on: {
          finish: [
            { guard: () => false, target: 'screen0' },
            { target: `screen${(index + 1) % screens.length}` },
          ],
        },
      },
    ]),
  ),
});

const atWork = startedIn(workflowOf(longProcess));
const [snapshot] = initialTransition(machine);

const ours = millisecondsOf(() => finish(atWork));
const theirs = millisecondsOf(() => transition(machine, snapshot, { type: 'finish' }));
const size = `${Object.keys(longProcess.flowElements!).length} elements and ${instances} instances`;
console.log(
  `Finishing a step among ${size}: ${ours.toFixed(2)} ms (a transition of xstate: ${theirs.toFixed(3)} ms)`,
);
if (ours > fifthOfFrame) throw new Error('Finishing a step takes more than a fifth of a frame.');

/**
 * The last step of a process ends it and all around it, so its cost follows their number. Both are measured by turns, so that
 * whatever else the machine does falls on both.
 */
const [four, sixteen] = [4, 16].map((depth) => startedIn(workflowOf(...nested(depth))));
const rounds = Array.from({ length: 201 }, () => ({
  few: timeOf(() => finish(four)) / 4,
  many: timeOf(() => finish(sixteen)) / 16,
}));
const each = median(rounds.map(({ few }) => few));
const growth = median(rounds.map(({ few, many }) => many / few));
console.log(
  `Ending 4 processes inside each other: ${each.toFixed(2)} ms each; 16: ${growth.toFixed(2)} times that`,
);
if (growth > 1.5) throw new Error('The cost of a step grows faster than the number of processes.');

function nested(depth: number) {
  return Array.from({ length: depth }, (_, level) =>
    processOf(
      level ? `Sub${level}` : 'Day',
      level ? {} : { impl: 'root-process' },
      level + 1 < depth ? `Start > Call:Sub${level + 1} > End` : 'Start > User > End',
    ),
  );
}

function startedIn(rootElements: RootElements): OxelEngineStateModel {
  const empty = {
    instances: {},
    definitions: { rootElements },
    workflow: { No: 1, Version: 1 },
    registeredEntities: [],
    eventSubscriptions: {},
  };
  const state = runEngine(empty, world, (run) => andThen(run, { do: 'start root process' }));
  return { ...state, instances: { ...leftFromBefore(state), ...state.instances } };
}

/** As many finished steps as make up the number. */
function leftFromBefore({ instances: running }: OxelEngineStateModel): Record<string, Instance> {
  const [one] = Object.values(running);
  const missing = Math.max(0, instances - Object.keys(running).length);
  return Object.fromEntries(
    Array.from({ length: missing }, (_, index) => {
      const guid = crypto.randomUUID();
      return [guid, { ...one, guid, id: `Gone_${index}`, parentGuid: 'gone' }];
    }),
  );
}

function finish(state: OxelEngineStateModel): OxelEngineStateModel {
  const { guid } = findCurrentActivity(state.instances, findCurrentProcess(state))!;
  return runEngine(state, world, (run) => andThen(run, { do: 'finish activity', guid }));
}

/** The median of some runs. */
function millisecondsOf(run: () => unknown): number {
  return median(Array.from({ length: 201 }, () => timeOf(run)));
}

function timeOf(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}
