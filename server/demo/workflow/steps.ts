import type { LayoutTemplates } from './layout';

/** A condition as the workflow editor writes it. */
export type Condition = Readonly<Record<string, unknown>>;

/** An element of a process and where it leads. */
export interface Step {
  readonly element: Readonly<Record<string, unknown>>;
  readonly next: readonly { readonly to: string; readonly when?: Condition }[];
}

/** The elements of a process by their ids, with the flows between them. */
export function flowElements(steps: Readonly<Record<string, Step>>): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(steps).flatMap(([id, { element, next }]) => {
      const flows = next.map(({ to, when }) => ({
        id: `Flow_${id}_${to}`,
        $type: 'bpmn:SequenceFlow',
        targetRef: to,
        ...(when && { conditionExpression: when }),
      }));
      const outgoing = flows.map((flow) => flow.id);
      const isChoice = element['$type'] === 'bpmn:ExclusiveGateway';
      return [
        [
          id,
          {
            id,
            ...element,
            ...(isChoice && { default: outgoing.at(-1) }),
            ...(outgoing.length && { outgoing }),
          },
        ],
        ...flows.map((flow) => [flow.id, flow]),
      ];
    }),
  );
}

export function start(next: string): Step {
  return step({ $type: 'bpmn:StartEvent' }, next);
}

/** A side line that the technician opens from the side menu. */
export function menuEntry(label: string, navOrder: number, next: string): Step {
  return step(
    {
      $type: 'bpmn:StartEvent',
      eventDefinitions: [{ $type: 'bpmn:SignalEventDefinition' }],
      parallelProcessConfig: { label, navOrder, excludedActivities: [] },
    },
    next,
  );
}

export function end(): Step {
  return { element: { $type: 'bpmn:EndEvent' }, next: [] };
}

export function service(impl: string, configs: Readonly<Record<string, unknown>> | null, next: string): Step {
  return step({ $type: 'bpmn:ServiceTask', impl, configs }, next);
}

export interface Screen {
  readonly name: string;
  /** The screen's name in the application; "confirmation" shows the layout and nothing else. */
  readonly impl?: string;
  readonly configs?: Readonly<Record<string, unknown>>;
  readonly layoutTemplates?: LayoutTemplates;
}

export function screen(
  { name, impl = 'confirmation', configs = {}, layoutTemplates = {} }: Screen,
  next: string,
): Step {
  return step({ $type: 'bpmn:UserTask', name, impl, configs, layoutTemplates }, next);
}

/** Runs another process; "Task_Call" runs "_SubProcess_Call". */
export function subProcess(name: string, impl: string, calledElement: string, next: string): Step {
  return step({ $type: 'bpmn:CallActivity', name, impl, calledElement, configs: {} }, next);
}

/** Where the close button of a sub-process leads. */
export function cancelOf(attachedToRef: string, next: string): Step {
  return step(
    {
      $type: 'bpmn:BoundaryEvent',
      attachedToRef,
      eventDefinitions: [{ $type: 'bpmn:CancelEventDefinition' }],
    },
    next,
  );
}

export function choice(when: Condition, then: string, otherwise: string): Step {
  return { element: { $type: 'bpmn:ExclusiveGateway' }, next: [{ to: then, when }, { to: otherwise }] };
}

export function isSet(entity: string, property: string): Condition {
  return { _type: 'TRUTHY_CHECK', v: valueOf(entity, property) };
}

export function compare(
  entity: string,
  property: string,
  bin: '==' | '>=',
  value: string | number,
): Condition {
  return { _type: 'BINARY', bin, l: valueOf(entity, property), r: value };
}

function valueOf(e: string, p: string): Condition {
  return { _type: 'PROPERTY_VALUE', e, p };
}

function step(element: Readonly<Record<string, unknown>>, to: string): Step {
  return { element, next: [{ to }] };
}
