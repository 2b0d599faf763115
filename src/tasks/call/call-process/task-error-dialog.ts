import { SyncContext } from '../../../core/entities/sync-context';
import { type RefusalText, refusedStateTexts } from '../../../sync/answers/refused-state-texts';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';

/** What the technician is told when the server refuses the new state of a call; nothing for any other code. */
export function taskErrorDialog(code: number, context: SyncContext): RefusalText | undefined {
  const isOfPool = context === SyncContext.CallPool;
  return isOfPool && code === Code.RueckmeldungAuftragFalscheReihenfolge
    ? { message: 'callprocess_taskerror_call_pool_other_task_active' }
    : refusedStateTexts[code];
}
