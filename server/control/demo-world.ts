import { Accounts } from '../accounts/accounts';
import { demoDays } from '../demo/demo-days';
import { demoRecords, demoTypes } from '../demo/demo-records';
import { demoDocuments } from '../demo/documents';
import { type JournalEntry, journalEntries } from '../demo/records/journal';
import { demoUsers } from '../demo/demo-users';
import { type WorkflowName } from '../demo/workflows';
import { PreviewRoom } from '../preview/preview-room';
import { RecordStore } from '../records/record-store';
import { Bookings } from './bookings';
import { PlannedAnswers } from './planned-answers';
import { RequestLog } from './request-log';

/** All that the server knows: the data, the users, what came in and what is planned to go out. */
export class DemoWorld {
  accounts = new Accounts(demoUsers);
  records = freshRecords();
  /** The content of attachments as Base64, by their numbers. */
  documents = new Map(demoDocuments());
  /** What the office has of the working hours. */
  journal: readonly JournalEntry[] = journalEntries(demoDays(new Date()));
  answers = new PlannedAnswers();
  received = new RequestLog();
  bookings = new Bookings();
  workflow: WorkflowName = 'day';
  readonly preview = new PreviewRoom();
  /** Every credential is refused until somebody logs in. */
  refusesCredentials = false;

  private day = new Date().toDateString();

  reset(): void {
    const { preview } = this;
    preview.received.length = 0;
    Object.assign(this, new DemoWorld(), { preview, records: freshRecords(this.records) });
  }

  /** The tours are those of today: a server that ran overnight starts the new day with new data. */
  beginDay(): void {
    const today = new Date().toDateString();
    const { isOdd } = this.records;
    if (today !== this.day) {
      this.records = Object.assign(freshRecords(this.records), { isOdd });
      this.journal = journalEntries(demoDays(new Date()));
    }
    this.day = today;
  }
}

/** Newer than all that went out before, so that devices take them over. */
function freshRecords(earlier?: RecordStore): RecordStore {
  return new RecordStore(demoRecords(new Date()), demoTypes, earlier?.newestSent);
}
