import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import { continueProcessOperator } from './leaving/continue-process';
import { finishProcessOperator } from './leaving/finish-process';
import type { EngineRun, EngineStep } from './run/engine-run';
import type { EngineWorld } from './run/engine-world';
import { OxelEngineError, OxelEngineErrorText } from './run/oxel-engine-error';
import { startProcessOperator, startRootProcessOperator } from './starting/start-process';
import { exclusiveGatewayOperator } from './stepping/choose-branch';
import { endWhatIsOver } from './stepping/end-what-is-over';
import { finishActivityOperator } from './stepping/finish-activity';
import { startActivityOperator } from './stepping/start-activity';
import { startNextOperator } from './stepping/start-next';

/** More steps than any sound workflow takes before it waits for someone. */
const mostSteps = 2_000;

/**
 * Runs one action to its end: the operator that begins it and all that it leads to. It changes nothing itself; when
 * it throws, the action never was.
 */
export function runEngine(
  state: OxelEngineStateModel,
  world: EngineWorld,
  begin: (run: EngineRun) => EngineRun,
): OxelEngineStateModel {
  let run = begin({ state, before: state, world, now: new Date(), steps: [] });
  for (let taken = 0; taken < mostSteps; taken++) {
    const [step, ...steps] = run.steps.length ? run.steps : endWhatIsOver(run);
    if (!step) return run.state;
    run = take(step, { ...run, steps });
  }
  throw new OxelEngineError(OxelEngineErrorText.Run_Endless);
}

function take(step: EngineStep, run: EngineRun): EngineRun {
  switch (step.do) {
    case 'start root process':
      return startRootProcessOperator(run);
    case 'start process':
      return startProcessOperator(run, step);
    case 'start next':
      return startNextOperator(run, step);
    case 'start activity':
      return startActivityOperator(run, step);
    case 'choose branch':
      return exclusiveGatewayOperator(run, step);
    case 'finish activity':
      return finishActivityOperator(run, step);
    case 'finish process':
      return finishProcessOperator(run, step);
    case 'continue process':
      return continueProcessOperator(run, step);
  }
}
