/*
 * Turns the raw value of a record's field into the text for the screen. A lookup field is followed
 * first, from record to record, until a field is reached that is no lookup or was visited before;
 * that last value is then written by the type of its field. Each chain carries its own set of
 * visited fields, which ends loops. Besides the immediate answers there is a stream that follows
 * the records of such a chain, though it emits values and not formatted texts.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { distinctUntilChanged, map, type Observable, of, switchMap } from 'rxjs';
import { isSetDate, isValidDate } from '../../core/dates/date-tests';
import { readDate } from '../../core/dates/server-dates';
import { DataType } from '../../core/entities/data-type';
import { EntityEnums } from '../../core/entities/entity-enums';
import type { EntityRecord, FieldDefinition, LookupField } from '../../core/entities/entity-slice';
import { type EntityRecords, recordsWith } from '../../core/entities/relations/record-index';
import { memoize } from '../../core/utility/functions/memoize';
import { enumKeyOfValue } from '../../core/utility/values/enumerations';
import { CurrencyFormatter } from '../../platform/format/currency-formatter';
import { DateFormatter } from '../../platform/format/date-formatter';
import { DistanceUnitService } from '../../platform/format/distance-unit.service';
import { DurationFormatter } from '../../platform/format/duration-formatter';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectTranslatedEntitiesMap } from '../../state/entities/entities.selectors';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import { EntityTranslationService } from '../../state/entities/entity-translation.service';
import { ownMember } from '../conditions/own-member';
import { readNumber } from '../conditions/read-number';

/** The fields that a chain of lookups has come through, as "Task.CustomerNr". */
type Visited = ReadonlySet<string>;

/** Writes the value of a record's field as the user reads it. */
@Injectable({ providedIn: 'root' })
export class FormatService {
  private readonly store = inject(Store);
  private readonly entityDefinitions = inject(EntityDefinitionsService);
  private readonly entityTranslations = inject(EntityTranslationService);
  private readonly localization = inject(LocalizationService);
  private readonly dateFormatter = inject(DateFormatter);
  private readonly currencyFormatter = inject(CurrencyFormatter);
  private readonly distanceUnit = inject(DistanceUnitService);
  private readonly durationFormatter = inject(DurationFormatter);

  /** Many rows look up the same records: they share what finds them. */
  private readonly recordsOf = memoize((entityName: string) => selectTranslatedEntitiesMap(entityName));

  /**
   * The enumeration is found by the field's customType, among own members only. The result is the
   * key to translate, or null where the value belongs to no member.
   */
  static getEnumKey(value: unknown, field: FieldDefinition): string | null {
    return enumKeyOfValue(ownMember(EntityEnums, field.customType ?? ''), value);
  }

  /** A text, or the value unchanged where its field says nothing of how it is written. */
  format(value: unknown, entityName: string, fieldName: string): unknown {
    // Every call starts with an empty set, so one chain never cuts another short.
    return this.formatFurther(value, entityName, fieldName, new Set());
  }

  /** What names the record that a lookup field points to; null for any other field. */
  optionalResolveSummaryProperty(value: unknown, entityName: string, fieldName: string): unknown {
    // Skips the formatting by type, so that null tells the caller that no name was found.
    return this.formatLookup(value, entityName, fieldName, new Set());
  }

  /** The record that the value stands for, if there is just one. */
  getLookupEntity(lookup: LookupField, value: unknown): EntityRecord | null {
    return findLookedUp(this.store.selectSnapshot(this.recordsOf(lookup.entity)), lookup, value);
  }

  isLookup(entityName: string, fieldName: string): boolean {
    // Asks the definitions alone: a field is a lookup even when its value leads to no record.
    return this.getLookup(entityName, fieldName) !== null;
  }

  /** Emits at once, and whenever one of the records changes through which a lookup field finds its name. */
  selectNames(
    value: unknown,
    entityName: string,
    fieldName: string,
    visited: Visited = new Set(),
  ): Observable<unknown> {
    const lookup = this.getLookup(entityName, fieldName);
    // Ends the recursion below, either at a plain field or at one that this chain has passed
    // already.
    if (!lookup || visited.has(`${entityName}.${fieldName}`)) return of(value);
    const further = new Set(visited).add(`${entityName}.${fieldName}`);
    return this.store.select(this.recordsOf(lookup.entity)).pipe(
      map((records) => findLookedUp(records, lookup, value)),
      distinctUntilChanged(),
      switchMap((record) => {
        const summary = record && this.entityDefinitions.getSummaryProp(lookup.entity, record);
        // Goes on from the name field of the record found, which may be a lookup too. The emitted
        // value is the raw one at the end of the chain; without a record it is the value that came
        // in.
        return summary ? this.selectNames(record[summary], lookup.entity, summary, further) : of(value);
      }),
    );
  }

  /** A chain of lookups may lead back to where it has been: there the value is shown as it is. */
  private formatFurther(value: unknown, entityName: string, fieldName: string, visited: Visited): unknown {
    if (visited.has(`${entityName}.${fieldName}`)) return value;
    // Only null or undefined falls through to the type, so an empty name stays empty. A lookup
    // without a matching record is thus written like a plain field.
    return (
      this.formatLookup(value, entityName, fieldName, visited) ??
      this.formatByType(value, this.entityDefinitions.getField(entityName, fieldName))
    );
  }

  private formatLookup(value: unknown, entityName: string, fieldName: string, visited: Visited): unknown {
    const lookup = this.getLookup(entityName, fieldName);
    const record = lookup && this.getLookupEntity(lookup, value);
    const summary = record && this.entityDefinitions.getSummaryProp(lookup.entity, record);
    if (!summary) return null;
    // A copy, since the caller's set must stay as it is. It holds fields and not records, so a
    // chain passes each lookup field once at most, even where the records differ.
    const further = new Set(visited).add(`${entityName}.${fieldName}`);
    return this.formatFurther(record[summary], lookup.entity, summary, further);
  }

  private getLookup(entityName: string, fieldName: string): LookupField | null {
    const lookups = this.entityDefinitions.getLookupFields(entityName);
    // A field called "constructor" would otherwise find what every object inherits and be taken
    // for a lookup.
    return Object.hasOwn(lookups, fieldName) ? lookups[fieldName] : null;
  }

  private formatByType(value: unknown, field: FieldDefinition | null): unknown {
    switch (field?.type) {
      case DataType.TEnum:
        return this.formatEnum(value, field);
      case DataType.TTime:
        return formatIfDate(value, (date) => this.dateFormatter.formatTime(date));
      case DataType.TDate:
        return formatIfDate(value, (date) => this.dateFormatter.formatDate(date));
      case DataType.TDateTime:
        return formatIfDate(value, (date) => this.dateFormatter.formatDateTime(date));
      case DataType.TBool:
        // Goes by truthiness: an empty text or a missing value reads as no.
        return this.localization.translate(value ? 'common_yes' : 'common_no');
      case DataType.TCurrency:
        return this.formatCurrency(value);
      case DataType.TTranslation:
        return this.entityTranslations.getTranslation(String(value ?? ''));
      case DataType.TDistance:
        // readNumber counts null and the empty text as 0, here and for durations, and reads the
        // text "1500" as 1500.
        return this.distanceUnit.formatDistance(readNumber(value));
      case DataType.TDuration:
        return this.durationFormatter.formatMinutes(readNumber(value));
      default:
        return value;
    }
  }

  private formatEnum(value: unknown, field: FieldDefinition): unknown {
    const key = FormatService.getEnumKey(value, field);
    // Status 2 becomes the translation of "task_status_confirmed", while the text "2" matches no
    // member and is returned as it is.
    return key === null ? value : this.localization.translate(key);
  }

  private formatCurrency(value: unknown): unknown {
    const amount = readNumber(value);
    // Tests for NaN and not for a falsy amount, because 0 must be written too: an empty value
    // gives "0,00 €" in German, "abc" stays "abc".
    return Number.isNaN(amount) ? value : this.currencyFormatter.formatCurrency(amount);
  }
}

function findLookedUp(
  records: EntityRecords,
  { lookupProp }: LookupField,
  value: unknown,
): EntityRecord | null {
  const found = recordsWith(records, lookupProp, value);
  // Several matches count like none, as nothing says which record is meant.
  return found.length === 1 ? found[0].record : null;
}

/** A date that nobody has set has no text. */
function formatIfDate(value: unknown, format: (date: Date) => string): unknown {
  const date = toDate(value);
  // Whatever can't be read as a date is returned in its original form, not as the result of the
  // conversion. Null takes this way too.
  if (!isValidDate(date)) return value;
  return isSetDate(date) ? format(date) : '';
}

function toDate(value: unknown): unknown {
  if (typeof value === 'string') return readDate(value);
  // Numbers are taken as milliseconds since 1970; what is neither text nor number passes through
  // for the caller to test.
  return typeof value === 'number' ? new Date(value) : value;
}
