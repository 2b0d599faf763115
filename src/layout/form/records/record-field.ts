import { computed, signal } from '@angular/core';
import { FormControl, type ValidationErrors } from '@angular/forms';
import type { EntityRecord, FieldDefinition } from '../../../core/entities/entity-slice';
import { isEmptyValue, isSameValue } from '../../model/field-values';
import { controlState } from '../control-state';
import { isWholeNumber, readFieldValue, toFieldValue } from './record-value';

/** What was changed of a field, and what its record held when that began. */
export interface FieldEdit {
  readonly value: unknown;
  readonly over: unknown;
}

/**
 * A field of a record on the screen. Its control follows the record until the technician changes it; from then on what
 * was typed stays. However many elements show the field, there is one of it: the latest change counts.
 */
export class RecordField {
  readonly control = new FormControl<unknown>('');

  private readonly stored = signal<unknown>(null);
  /** As the field showed it when the technician began. */
  private readonly over = signal<unknown>('');

  /** What the record holds by now, when somebody else has changed it since. */
  readonly changedByOthers = computed(() => {
    const value = this.stored();
    const shown = toFieldValue(value, this.definition.type);
    const known = [this.over(), controlState(this.control)().value];
    return known.some((other) => isSameValue(other, shown)) ? null : { value };
  });

  constructor(
    readonly entity: string,
    readonly definition: FieldDefinition,
    private readonly isRequired: () => boolean,
  ) {
    this.control.addValidators(({ value }) => this.validate(value));
    this.control.updateValueAndValidity();
  }

  follow(record: EntityRecord | null): void {
    const stored = record?.[this.definition.name] ?? null;
    this.stored.set(stored);
    if (this.control.dirty) return;
    const shown = toFieldValue(stored, this.definition.type);
    this.over.set(shown);
    if (shown !== this.control.value) this.control.setValue(shown);
  }

  get edit(): FieldEdit | undefined {
    return this.control.dirty ? { value: this.control.value, over: this.over() } : undefined;
  }

  restore(edit: FieldEdit | undefined): void {
    // Nothing is left to show of a text that couldn't be read: the field would look empty and hold up the screen.
    if (!edit || edit.value === null) return;
    this.over.set(edit.over);
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(edit.value);
  }

  /** As its record holds it or shall hold it. What can't be read leaves the record as it is. */
  get value(): unknown {
    const { dirty, value } = this.control;
    const { type } = this.definition;
    const stored = this.stored();
    if (!dirty || isSameValue(value, toFieldValue(stored, type))) return stored;
    const read = readFieldValue(value, type, stored);
    return read === undefined ? stored : read;
  }

  private validate(value: unknown): ValidationErrors | null {
    const { type } = this.definition;
    const read = readFieldValue(value, type, this.stored());
    if (read === undefined) return { unreadable: isWholeNumber(type) ? 'integer' : true };
    return this.isRequired() && isEmptyValue(read) ? { required: true } : null;
  }
}
