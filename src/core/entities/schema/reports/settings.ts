import { entityTable } from '../entity-table';
import { bool, int, oneOf } from '../field-kinds';

/** Server-side options of the application; its first record counts. */
export const SettingsTable = entityTable({
  idField: 'NR',
  fields: {
    NR: int,
    PartialDoneStateCreateFollowUp: bool,
    DistanceUnit: oneOf('EnumDistanceUnit'),
  },
});
