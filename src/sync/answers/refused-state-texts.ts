import type { TranslatableText } from '../../platform/localisation/localization.service';
import { WebServiceResultCode as Code } from '../messages/web-service-result-code';

export interface RefusalText {
  readonly header?: string;
  readonly message: TranslatableText;
}

export const callHasChanged: RefusalText = {
  header: 'callprocess_taskerror_activecallchanged_title',
  message: 'callprocess_taskerror_activecallchanged',
};

/** Why the server refuses the new state of a call, for the codes that say something to the technician. */
export const refusedStateTexts: Readonly<Partial<Record<number, RefusalText>>> = {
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
