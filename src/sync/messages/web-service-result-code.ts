/**
 * The server's result codes that the application answers to in its own way; 0 means done. What the technician is told stands
 * in `refused-state-texts.ts`, what becomes of the request in `request-rules.ts`.
 */
export enum WebServiceResultCode {
  ZeitspanneUngueltig = 10002,
  AuftragNichtGefunden = 11000,
  AuftragStatusZuHoch = 11005,
  AuftragStatusZuHochFuerEskalation = 11013,
  RueckmeldungAuftragFalscherMitarbeiter = 11101,
  RueckmeldungAuftragFalscheReihenfolge = 11102,
  RueckmeldungAuftragNichtOderBeiAnderenMitarbeiterVerplant = 11103,
  RueckmeldungAuftragAufFolgeTag = 11107,
  KeineTourverfuegbar = 11399,
  PauseStatusBereitsGemeldet = 11401,
  PauseBegonnen = 11403,
  WorkerHasAbsence = 193342,
}
