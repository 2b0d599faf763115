import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import { isPlainObject } from '../../core/utility/values/type-tests';
import type {
  ElementTemplate,
  LayoutBreakpoint,
  LayoutFieldset,
  LayoutSection,
  LayoutTemplate,
} from './layout-template';

type Given = Readonly<Record<string, unknown>>;

/**
 * Takes a template as a workflow carries it. What is missing in it becomes empty, so that one careless screen of a
 * workflow never stands in the way of a day's work. The same template gives the same result: a screen keeps its form.
 */
export function readLayoutTemplate(value: unknown): LayoutTemplate | null {
  return isPlainObject(value) ? readTemplate(value) : null;
}

const readTemplate = memoizeByIdentity((template: Given): LayoutTemplate => {
  const { fieldsets, breakpoints } = template;
  return {
    ...template,
    breakpoints: recordsIn(breakpoints).map(readBreakpoint),
    fieldsets: Array.isArray(fieldsets) ? recordsIn(fieldsets).map(readFieldset) : undefined,
  };
});

function readBreakpoint(breakpoint: Given): LayoutBreakpoint {
  return { ...breakpoint, sections: recordsIn(breakpoint['sections']).map(readSection) };
}

function readSection(section: Given): LayoutSection {
  return {
    ...section,
    type: String(section['type']),
    config: recordIn(section['config']),
    fieldsets: recordsIn(section['fieldsets']).map(readFieldset),
  };
}

function readFieldset(fieldset: Given): LayoutFieldset {
  return {
    ...fieldset,
    type: String(fieldset['type']),
    config: recordIn(fieldset['config']),
    elements: elementsIn(fieldset['elements']),
  };
}

/** What elements have lists of: choices, the columns of a table, the fields of an entry. */
const listReaders = new Map<string, (value: unknown) => readonly unknown[]>([
  ['options', recordsIn],
  ['columns', recordsIn],
  ['items', elementsIn],
]);

function elementsIn(value: unknown): readonly ElementTemplate[] {
  return recordsIn(value)
    .filter(({ config }) => isPlainObject(config))
    .map((element) => ({ ...element, config: readConfig(recordIn(element['config'])) }) as ElementTemplate);
}

function readConfig(config: Given): Given {
  return Object.fromEntries(
    Object.entries(config).map(([name, value]) => [name, listReaders.get(name)?.(value) ?? value]),
  );
}

function recordsIn(value: unknown): readonly Given[] {
  return Array.isArray(value) ? value.filter(isPlainObject) : [];
}

function recordIn(value: unknown): Given {
  return isPlainObject(value) ? value : {};
}
