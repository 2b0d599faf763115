import { toLocalIsoDay } from '../../core/dates/iso-texts';
import { parseJson } from '../../core/utility/records/json';
import { describeData } from '../../storage/log/describe-data';
import type { SyncRequestBody } from '../queue/sync-request.service';

/** Each synchronisation tells the server all that the device holds; the log gets what no other one of the day has told. */
export class SyncNews {
  private day = '';
  private told: Record<string, string> = {};

  /** The empty text when there is no news. */
  in(body: string): string {
    this.beginDay(toLocalIsoDay(new Date()));
    const { SyncContext, Entities = {} } = parseJson<Partial<SyncRequestBody>>(body) ?? {};
    const news = Object.entries(Entities).filter(([name, entity]) => {
      const key = `${SyncContext} ${name}`;
      const before = this.told[key];
      this.told[key] = JSON.stringify(entity);
      return this.told[key] !== before;
    });
    return news.length ? describeData({ SyncContext, Entities: Object.fromEntries(news) }) : '';
  }

  /** The file of a day is read without those before it. */
  private beginDay(day: string): void {
    if (day === this.day) return;
    this.day = day;
    this.told = {};
  }
}
