import { demoRecords } from './demo-records';
import { type WorkflowName, workflowDocument, workflowNames } from './workflows';

interface Element {
  readonly $type: string;
  readonly outgoing?: readonly string[];
  readonly targetRef?: string;
  readonly default?: string;
  readonly attachedToRef?: string;
  readonly calledElement?: string;
  readonly parallelProcessConfig?: { readonly navOrder: number };
}
interface Process {
  readonly flowElements: Readonly<Record<string, Element>>;
}

const languages = { german: 0, english: 10 };
const root = (name: WorkflowName, language = languages.english) => {
  const { document } = workflowDocument(name, language);
  return document as unknown as {
    readonly rootElements: Readonly<Record<string, Process>>;
    readonly requiredEntities: Readonly<Record<string, unknown>>;
  };
};

describe.each(workflowNames)('the workflow "%s"', (name) => {
  const { rootElements, requiredEntities } = root(name);

  it.each(Object.keys(rootElements))('leads from every step of %s to an end', (id) => {
    const { flowElements } = rootElements[id];
    const reachesEnd = (at: string, seen: readonly string[] = []): boolean => {
      const { $type, outgoing = [] } = flowElements[at];
      if ($type === 'bpmn:EndEvent') return true;
      const next = outgoing
        .map((flow) => flowElements[flow].targetRef ?? '')
        .filter((to) => !seen.includes(to));
      return next.some((to) => reachesEnd(to, [...seen, at]));
    };
    for (const [at, element] of Object.entries(flowElements)) {
      if (element.$type !== 'bpmn:SequenceFlow') expect(reachesEnd(at), at).toBe(true);
      if (element.default) expect(element.outgoing).toContain(element.default);
      if (element.attachedToRef) expect(flowElements).toHaveProperty(element.attachedToRef);
      if (element.calledElement) expect(rootElements).toHaveProperty(element.calledElement);
    }
    const places = Object.values(flowElements).flatMap(
      ({ parallelProcessConfig }) => parallelProcessConfig?.navOrder ?? [],
    );
    expect(new Set(places).size, 'places in the menu').toBe(places.length);
  });

  it('gives every element an id of its own', () => {
    const ids = Object.values(rootElements).flatMap(({ flowElements }) => Object.keys(flowElements));
    expect(ids.filter((id, at) => ids.indexOf(id) !== at)).toEqual([]);
  });

  it('asks only for entities that the server has', () => {
    expect(Object.keys(demoRecords(new Date()))).toEqual(
      expect.arrayContaining(Object.keys(requiredEntities)),
    );
  });
});

it('names its steps in the language of the device', () => {
  expect(root('day', languages.german).rootElements['Process_Day']).toMatchObject({ name: 'Arbeitstag' });
  expect(root('day').rootElements['Process_Day']).toMatchObject({ name: 'Working day' });
});
