import type { JournalEntry } from '../demo/records/journal';
import { done, type WebService } from './web-service';

export const getWorkerJournal: WebService<'MobileGetWorkerJournal'> = ({ FromDate }, { world }) => {
  const day = new Date(FromDate ?? 0).toDateString();
  return {
    WorkerJournalEntries: world.journal.filter(
      ({ Date: date }) => date != null && new Date(date).toDateString() === day,
    ),
  };
};

/** Takes the entries over as they were handed in, with the time at which that was. */
export const setWorkerJournal: WebService<'MobileSetWorkerJournal'> = ({ Entries }, { world }) => {
  const sent = new Map(Entries?.map((entry) => [entry.Nr, entry as unknown as JournalEntry]));
  world.journal = world.journal.map((entry) => (entry.Nr && sent.get(entry.Nr)) || entry);
  return done;
};
