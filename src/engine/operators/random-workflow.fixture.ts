import type { ProcessDefinition, RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { processOf, workflowOf } from './workflow.fixture';

/** Random numbers from 0 to below 1 that a seed settles (mulberry32). */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

/**
 * A workflow of a root process and some that it calls, loops in loops, each with branches, ways back, events on its
 * steps and processes beside it.
 */
export function randomWorkflow(random: () => number): RootElements {
  const depth = 1 + Math.floor(random() * 4);
  const called = Array.from({ length: depth }, (_, level) =>
    randomProcess(`Sub${level}`, random, level + 1, depth),
  );
  return workflowOf(randomProcess('Day', random, 0, depth), ...called);
}

function randomProcess(id: string, random: () => number, level: number, depth: number): ProcessDefinition {
  const lines: string[] = [];
  const steps = Array.from({ length: 2 + Math.floor(random() * 4) }, (_, index) => {
    const kind = index === 0 && level === 0 ? 'User' : pick(random, kindsOfSteps);
    const isCall = kind === 'Call' && level < depth;
    if (!isCall) return `${kind === 'Call' ? 'User' : kind}_${id}_${index}`;
    const called = level + Math.floor(random() * (depth - level));
    return `${isCallProcess(called) ? 'CallTask' : 'Call'}_${id}_${index}:Sub${called}`;
  });
  lines.push(['Start', ...steps, 'End'].join(' > '));
  addBranches(lines, steps, random);
  addEvents(lines, id, steps, random);
  const isLoop = level > 0 && random() < 0.4;
  return processOf(
    id,
    {
      ...(level === 0 && { impl: 'root-process' }),
      ...(level > 0 && isCallProcess(level - 1) && { impl: 'call-process' }),
      ...(isLoop && {
        loopCharacteristics: { loopCardinality: { body: String(1 + Math.floor(random() * 3)) } },
      }),
      ...(random() < 0.3 && level > 0 && { configs: { mainEntity: 'Task' } }),
    },
    lines.join('\n'),
  );
}

const kindsOfSteps = [
  'User',
  'User',
  'Service',
  'State4',
  'State6',
  'Call',
  'Call',
  'Gate',
  'Catch',
  'Throw',
];

/** Every other one of the called processes works on a call. */
function isCallProcess(called: number): boolean {
  return called % 2 === 0;
}

/** Gives every gateway a second way, forwards or back. */
function addBranches(lines: string[], steps: readonly string[], random: () => number): void {
  for (const step of steps.filter((name) => name.startsWith('Gate'))) {
    const targets = [...steps.filter((name) => name !== step && !name.startsWith('Gate')), 'End'];
    lines.push(`${step} > ${nameOf(pick(random, targets))} if go`);
    lines.push(`${step} > End else`);
  }
}

function addEvents(lines: string[], id: string, steps: readonly string[], random: () => number): void {
  for (const step of steps.filter((name) => /^(User|Call|Service)/.test(name))) {
    const target = nameOf(pick(random, [...steps, 'End']));
    if (step.startsWith('Call')) lines.push(`Cancel_${nameOf(step)}@${nameOf(step)} > ${target}`);
    else if (random() < 0.4) lines.push(`Timer_${nameOf(step)}@${nameOf(step)} > ${target}`);
  }
  if (random() < 0.5) {
    lines.push(`Start_Signal_${id} > User_Beside_${id} > Wait_${id} > Catch_Beside_${id} > End`);
    const thrown = steps.filter((name) => name.startsWith('Throw') && random() < 0.7);
    lines.push(...thrown.map((name) => `${name}:Start_Signal_${id}`));
  }
  if (random() < 0.3) lines.push(`Start_Timer_${id} > User_Timed_${id} > End`);
  if (random() < 0.3) lines.push(`Start_Message_${id} > Service_Message_${id} > End`);
}

function nameOf(step: string): string {
  return step.split(':')[0];
}

function pick<T>(random: () => number, list: readonly T[]): T {
  return list[Math.floor(random() * list.length)];
}
