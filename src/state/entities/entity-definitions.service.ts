import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type {
  AddressGroup,
  EntityId,
  EntityRecord,
  EntitySlice,
  FieldDefinition,
  LookupField,
} from '../../core/entities/entity-slice';
import { isEmptyObject } from '../../core/utility/records/records';
import { selectEntitySlice } from './entities.selectors';

/** Fields that name a record to the user, the best first. */
const usualSummaryFields = ['Name', 'Name2', 'Id'];

/** Answers what is known of an entity type now, be it of the schema or described by the server. */
@Injectable({ providedIn: 'root' })
export class EntityDefinitionsService {
  private readonly store = inject(Store);

  getField(entityName: string, fieldName: string): FieldDefinition | null {
    const fields = this.sliceOf(entityName)?.fields;
    return fields && Object.hasOwn(fields, fieldName) ? fields[fieldName] : null;
  }

  /** Null for a field that may well exist: of some types the server names no fields. */
  whyUnknown(entityName: string, fieldName: string): string | null {
    const fields = this.sliceOf(entityName)?.fields;
    if (!fields) return `nothing is known of ${entityName}`;
    const mayExist = isEmptyObject(fields) || Object.hasOwn(fields, fieldName);
    return mayExist ? null : `there is no field ${entityName}.${fieldName}`;
  }

  getAddressGroups(entityName: string): Readonly<Record<string, AddressGroup>> | null {
    return this.sliceOf(entityName)?.addressGroups ?? null;
  }

  getLookupFields(entityName: string): Readonly<Record<string, LookupField>> {
    return this.sliceOf(entityName)?.lookupFields ?? {};
  }

  getId(entityName: string, record: EntityRecord): EntityId | null {
    const slice = this.sliceOf(entityName);
    return slice ? ((record[slice.idField] as EntityId | undefined) ?? null) : null;
  }

  /** The name of the field that labels this record. */
  getSummaryProp(entityName: string, record: EntityRecord): string {
    const named = this.getSummaryField(entityName);
    const candidates = [named, ...usualSummaryFields];
    const isHeld = (field: string) => Object.hasOwn(record, field) && !!this.getField(entityName, field);
    return candidates.find(isHeld) ?? named;
  }

  getSummaryField(entityName: string): string {
    return this.sliceOf(entityName)?.summaryField ?? '';
  }

  private sliceOf(entityName: string): EntitySlice | null {
    return this.store.selectSnapshot(selectEntitySlice(entityName));
  }
}
