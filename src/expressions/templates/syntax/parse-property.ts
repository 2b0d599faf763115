/*
 * Turns the next tokens into a property node, for conditions, arithmetic, expressions and loops
 * alike. Paths that arrive as one token are split at their dots; after a single word or bracketed
 * name, a dot and a second name are read separately.
 */
import type { PropertyValueNode } from '../../../state/oxel/definitions/condition-node';
import { type TokenReader, UnexpectedToken } from './token-reader';

/** "Task.Status", "x.Name", "x.Customer.Name", "Status", "[Field Service].Status" */
export function parseProperty(tokens: TokenReader): PropertyValueNode {
  const { type, value } = tokens.take();
  switch (type) {
    case 'loopEntityPath': {
      // "x.Customer.Name" gives `l` x, `e` Customer and `p` Name.
      const [l, e, p] = value.split('.');
      return { _type: 'PROPERTY_VALUE', l, e, p };
    }
    case 'loopPath': {
      const [l, p] = value.split('.');
      return { _type: 'PROPERTY_VALUE', l, p };
    }
    case 'entityPath': {
      const [e, p] = value.split('.');
      return { _type: 'PROPERTY_VALUE', e, p };
    }
    case 'word':
    case 'bracketed': {
      const name = nameOf(type, value);
      // A lone name is the property itself, and `e` stays absent.
      if (!tokens.accept('.')) return { _type: 'PROPERTY_VALUE', p: name };
      return { _type: 'PROPERTY_VALUE', e: name, p: parseName(tokens) };
    }
    default:
      throw new UnexpectedToken();
  }
}

export function parseName(tokens: TokenReader): string {
  const { type, value } = tokens.expect('word', 'bracketed');
  return nameOf(type!, value);
}

function nameOf(type: string, value: string): string {
  // Without its brackets, "[Status]" is the same name as "Status".
  return type === 'bracketed' ? value.slice(1, -1) : value;
}
