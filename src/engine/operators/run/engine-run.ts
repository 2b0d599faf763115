import type { EntityId } from '../../../core/entities/entity-slice';
import type { OxelEngineStateModel } from '../../../state/oxel/oxel-engine-state';
import type { ContinueProcessContext, StartProcessContext } from '../../../state/oxel/oxel-engine.actions';
import type { TaskOutput } from '../../../state/oxel/task-output';
import type { EngineWorld } from './engine-world';

/**
 * One action under way. Each operator takes a run and gives the next one; the store sees nothing of it before the
 * whole action has succeeded.
 */
export interface EngineRun {
  /** What the operators before have made of the state. */
  readonly state: OxelEngineStateModel;
  /** What the stores still show; records can only be looked up for the processes in it. */
  readonly before: OxelEngineStateModel;
  readonly world: EngineWorld;
  readonly now: Date;
  /** What is left to do, the next step first. */
  readonly steps: readonly EngineStep[];
}

/** The operators that lead on to each other. */
export type EngineStep =
  | { readonly do: 'start root process' }
  | { readonly do: 'start process'; readonly ctx: StartProcessContext; readonly entityId?: EntityId | null }
  | { readonly do: 'start next'; readonly guid: string }
  | { readonly do: 'start activity'; readonly guid: string }
  | { readonly do: 'choose branch'; readonly guid: string }
  | {
      readonly do: 'finish activity';
      readonly guid: string;
      readonly output?: TaskOutput;
      readonly activeId?: EntityId | null;
    }
  | { readonly do: 'finish process'; readonly guid: string; readonly deleteInstance: boolean }
  | { readonly do: 'continue process'; readonly ctx: ContinueProcessContext };

export type StepOf<Name extends EngineStep['do']> = Extract<EngineStep, { do: Name }>;

export function withState(run: EngineRun, state: Partial<OxelEngineStateModel>): EngineRun {
  return { ...run, state: { ...run.state, ...state } };
}

/** Goes on with these steps, and everything they lead to, before what was planned already. */
export function andThen(run: EngineRun, ...steps: EngineStep[]): EngineRun {
  return { ...run, steps: [...steps, ...run.steps] };
}
