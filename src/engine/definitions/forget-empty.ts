import { filterMembers } from '../../core/utility/records/records';
import { isDefined, isPlainObject } from '../../core/utility/values/type-tests';

const options = ['configs', 'config', 'parallelProcessConfig'];

/**
 * Reads a workflow's JSON: what its editor left empty of an element or of options is missing for all who look there. A
 * condition may compare with an empty text, and what runs, which has a guid, keeps its own.
 */
export function forgetEmpty(name: string, value: unknown): unknown {
  if (!isPlainObject(value) || 'guid' in value) return value;
  return '$type' in value || options.includes(name)
    ? filterMembers(value, (_, member) => isDefined(member) && member !== '')
    : value;
}
