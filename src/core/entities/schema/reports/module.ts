import { entityTable } from '../entity-table';
import { int, text } from '../field-kinds';

/** A server module that is active; a module counts as active when a record with its name exists, names compared without regard to case. */
export const ModuleTable = entityTable({
  idField: 'Nr',
  summaryField: 'Name',
  fields: {
    Nr: int,
    Name: text(50),
  },
});
