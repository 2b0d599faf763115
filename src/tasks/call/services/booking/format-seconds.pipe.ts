import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DurationFormatter } from '../../../../platform/format/duration-formatter';

// Not pure, since the language may change while a screen stays open.
@Pipe({ name: 'formatSeconds', pure: false })
export class FormatSecondsPipe implements PipeTransform {
  private readonly durations = inject(DurationFormatter);

  transform(seconds: number | null | undefined): string {
    return this.durations.formatSeconds(seconds ?? 0);
  }
}
