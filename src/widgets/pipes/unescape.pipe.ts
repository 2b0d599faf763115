/*
 * Makes unescapeEntities usable in templates; a value keeps its type or becomes a string.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { unescapeEntities } from '../../core/utility/values/unescape-entities';

@Pipe({ name: 'unescape' })
export class UnescapePipe implements PipeTransform {
  transform<Value>(value: Value): Value | string {
    return unescapeEntities(value);
  }
}
