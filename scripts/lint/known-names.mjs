import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { DomElementSchemaRegistry } from '@angular/compiler';
import { readOwnComponents } from './own-components.mjs';
import { readWebComponents } from './web-components.mjs';

const root = fileURLToPath(new URL('../..', import.meta.url));
const schema = new DomElementSchemaRegistry();
const isAttribute = (name) =>
  /^(role$|aria-|data-)/.test(name) || schema.hasProperty('oxel-', schema.getMappedPropName(name), []);
const isOfForms = (name) => ['formControl', 'formControlName'].includes(name);
/** What every element knows. */
const native = {
  attribute: (name) => isAttribute(name) || isOfForms(name),
  attr: isAttribute,
  property: (name) => schema.hasProperty('oxel-', name, []) || isOfForms(name),
  event: (name) => schema.allKnownEventsOfElement('div').includes(name),
};

/**
 * Finds names in templates that no `oxel-` element knows. Where web components are allowed, the compiler lets every
 * name pass on all of them, the application's own components included.
 *
 * @type {import('eslint').Rule.RuleModule}
 */
export const knownNames = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      element: 'There is no <{{ element }}>.',
      component: '<{{ element }}> stays empty until {{ component }} is imported.',
      name: '<{{ element }}> has no {{ kind }} "{{ name }}".',
    },
  },
  create(context) {
    const { elements, imports } = readElements();
    const imported = imports.get(context.physicalFilename);
    return {
      'Element[name=/^oxel-/]'(node) {
        const element = node.name;
        const known = elements.get(element);
        if (!known) return context.report({ node, messageId: 'element', data: { element } });

        const { component } = known;
        if (component && imported && !imported.includes(component))
          context.report({ node, messageId: 'component', data: { element, component } });

        const places = elements.get(elementAround(node)?.name)?.places ?? [];
        for (const { part, kind, name } of namesOn(node))
          if (!native[kind](name) && !known[kind].includes(name) && !places.includes(name))
            context.report({ node: part, messageId: 'name', data: { element, kind, name } });
      },
    };
  },
};

let read;

/** Once a run: every template asks for them. */
function readElements() {
  if (read) return read;
  const { elements, imports } = readOwnComponents(join(root, 'src'));
  const library = readWebComponents(join(root, 'components/dist/types/components.d.ts'));
  return (read = { elements: new Map([...elements, ...library]), imports });
}

/** Conditions and loops may stand in between. */
function elementAround({ parent }) {
  return !parent || parent.type === 'Element' ? parent : elementAround(parent);
}

function namesOn({ attributes, inputs, outputs }) {
  return [
    ...attributes.map((part) => ({ part, kind: 'attribute', name: part.name })),
    ...inputs.map((part) => {
      const [name, ofPrefix] = part.keySpan.toString().split('.');
      return ofPrefix ? { part, kind: name, name: ofPrefix } : { part, kind: 'property', name };
    }),
    // What happens to the window or the document is no event of the element.
    ...outputs
      .filter(({ target }) => !target)
      .map((part) => ({ part, kind: 'event', name: part.name.split('.')[0] })),
  ].filter(({ kind, name }) => kind in native && !name.startsWith('animate.'));
}
