import { EntitySchema, type EntityName } from '../../src/core/entities/entity-schema';
import { demoRecords, demoTypes } from './demo-records';

it.each(Object.entries(demoRecords(new Date())))('no two records of %s share a number', (name, records) => {
  const idField = demoTypes[name]?.idProp ?? EntitySchema[name as EntityName].idField;
  const ids = records.map((record) => String((record as Record<string, unknown>)[idField]));
  expect(ids.filter((id, place) => ids.indexOf(id) < place)).toEqual([]);
});
