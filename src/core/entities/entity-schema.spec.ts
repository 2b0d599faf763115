import { DataType } from './data-type';
import { DefaultMaterialOrder } from './default-records';
import { EntityEnums } from './entity-enums';
import { EntitySchema, isCustomEntityName } from './entity-schema';
import type { EntitySlice } from './entity-slice';

const types: [string, EntitySlice][] = Object.entries(EntitySchema);

describe('the schema', () => {
  it('has lost no type and no field: any of them may be named by a workflow', () => {
    expect(types.length).toBeGreaterThanOrEqual(45);
    expect(types.flatMap(([, { fields }]) => Object.keys(fields)).length).toBeGreaterThanOrEqual(571);
  });

  it('identifies each record by a number or a GUID of its own', () => {
    for (const [name, { idField, fields }] of types) {
      expect([DataType.TInt, DataType.TGUID], name).toContain(fields[idField].type);
    }
  });

  it('looks up only fields that the other type has', () => {
    const lookups = types.flatMap(([, { lookupFields }]) => Object.values(lookupFields));
    const known = lookups.filter(({ entity }) => !isCustomEntityName(entity));
    const broken = known.filter(
      ({ entity, lookupProp }) => !(lookupProp in EntitySchema[entity as keyof typeof EntitySchema].fields),
    );
    expect(broken).toEqual([]);
    expect(new Set(lookups.map(({ entity }) => entity).filter(isCustomEntityName))).toEqual(
      new Set(['Region', 'Team', 'Article', 'User', 'ReportTemplate']),
    );
  });

  it('takes a name that every object inherits for a custom one', () => {
    expect(isCustomEntityName('constructor')).toBe(true);
  });
});

it('holds no value twice in one enum', () => {
  for (const [name, members] of Object.entries(EntityEnums)) {
    const values = Object.values(members).filter((value) => typeof value === 'number');
    expect(new Set(values).size, name).toBe(values.length);
  }
});

it('starts new records with a neutral value in every field', () => {
  expect(Object.keys(DefaultMaterialOrder)).toEqual(Object.keys(EntitySchema.MaterialOrder.fields));
  expect(DefaultMaterialOrder).toMatchObject({ NR: 0, ID: '', Status: 0, ModifDate: new Date(0) });
});
