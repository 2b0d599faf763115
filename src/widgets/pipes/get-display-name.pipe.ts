/*
 * Makes getEntityLabel usable in templates: transform is that function itself, so both give the
 * same text.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import type { EntityRecord } from '../../core/entities/entity-slice';
import { getEntityLabel } from '../../core/entities/get-entity-label';

@Pipe({ name: 'getDisplayName' })
export class GetDisplayNamePipe implements PipeTransform {
  readonly transform: (record: EntityRecord) => string = getEntityLabel;
}
