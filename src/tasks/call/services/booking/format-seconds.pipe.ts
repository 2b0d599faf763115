import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DurationFormatter } from '../../../../platform/format/duration-formatter';

@Pipe({ name: 'formatSeconds' })
export class FormatSecondsPipe implements PipeTransform {
  private readonly durations = inject(DurationFormatter);

  transform(seconds: number | null | undefined): string {
    return this.durations.formatSeconds(seconds ?? 0);
  }
}
