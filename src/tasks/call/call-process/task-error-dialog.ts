import { SyncContext } from '../../../core/entities/sync-context';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';

/** Translation keys. */
interface TaskErrorDialog {
  readonly header?: string;
  readonly message: string;
}

const callHasChanged: TaskErrorDialog = {
  header: 'callprocess_taskerror_activecallchanged_title',
  message: 'callprocess_taskerror_activecallchanged',
};

const dialogs: Readonly<Partial<Record<number, TaskErrorDialog>>> = {
  [Code.AuftragNichtGefunden]: callHasChanged,
  [Code.RueckmeldungAuftragFalscherMitarbeiter]: {
    message: 'callprocess_taskerror_scheduled_other_engineer',
  },
  [Code.RueckmeldungAuftragFalscheReihenfolge]: callHasChanged,
  [Code.RueckmeldungAuftragNichtOderBeiAnderenMitarbeiterVerplant]: callHasChanged,
  [Code.RueckmeldungAuftragAufFolgeTag]: {
    message: 'callprocess_taskerror_previous_multiday_task_not_processed',
  },
  [Code.KeineTourverfuegbar]: { message: 'callprocess_taskerror_no_tour_available' },
  [Code.WorkerHasAbsence]: { message: 'callprocess_taskerror_workerabsence' },
};

/** What the technician is told when the server refuses the new state of a call; nothing for any other code. */
export function taskErrorDialog(code: number, context: SyncContext): TaskErrorDialog | undefined {
  const isOfPool = context === SyncContext.CallPool;
  return isOfPool && code === Code.RueckmeldungAuftragFalscheReihenfolge
    ? { message: 'callprocess_taskerror_call_pool_other_task_active' }
    : dialogs[code];
}
