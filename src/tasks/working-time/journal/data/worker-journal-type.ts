/** What a stretch of the working day was spent with. */
export enum WorkerJournalType {
  Preprocessing_Time = 0,
  Travel_First = 1,
  Waiting_Time = 2,
  Travel_Job = 3,
  Setup_Time = 4,
  Work_Regular = 5,
  Work_Overtime = 6,
  Standby = 7,
  Absence_Job_Related = 8,
  Absence_Non_Job_Related = 9,
  Travel_Last = 10,
  Postprocessing_Time = 11,
  /** The sum of a tour; never listed with the others. */
  DriverLog = 12,
}

interface JournalColor {
  readonly background: string;
  readonly text: string;
}

interface JournalTypeAppearance {
  readonly icon: string;
  readonly color: JournalColor;
  /** A translation key. */
  readonly name: string;
}

const aroundWork: JournalColor = { background: 'var(--color-blue-700)', text: 'white' };
const driving: JournalColor = { background: 'var(--color-yellow-500)', text: 'black' };
const working: JournalColor = { background: 'var(--color-light-green-400)', text: 'black' };
const other: JournalColor = { background: 'var(--ion-color-primary-tint)', text: 'black' };
const unknown: JournalColor = { background: 'var(--color-gray-300)', text: 'black' };

const appearances: Readonly<Record<WorkerJournalType, JournalTypeAppearance>> = {
  [WorkerJournalType.Preprocessing_Time]: entry('timer', aroundWork, 'preprocessing_time'),
  [WorkerJournalType.Travel_First]: entry('car', driving, 'travel_first'),
  [WorkerJournalType.Waiting_Time]: entry('timer', other, 'waiting_time'),
  [WorkerJournalType.Travel_Job]: entry('car', driving, 'travel_job'),
  [WorkerJournalType.Setup_Time]: entry('build', other, 'setup_time'),
  [WorkerJournalType.Work_Regular]: entry('build', working, 'work_regular'),
  [WorkerJournalType.Work_Overtime]: entry('build', working, 'work_overtime'),
  [WorkerJournalType.Standby]: entry('timer', other, 'standby'),
  [WorkerJournalType.Absence_Job_Related]: entry('information-circle', aroundWork, 'absence_job_related'),
  [WorkerJournalType.Absence_Non_Job_Related]: entry('cafe', aroundWork, 'absence_non_job_related'),
  // The catalogues write it so.
  [WorkerJournalType.Travel_Last]: entry('car', driving, 'type_travel_last'),
  [WorkerJournalType.Postprocessing_Time]: entry('timer', aroundWork, 'postprocessing_time'),
  [WorkerJournalType.DriverLog]: { icon: 'information-circle-outline', color: other, name: '' },
};

/** A type that only a newer server knows has no icon and no name. */
const ofUnknownType: JournalTypeAppearance = { icon: '', color: unknown, name: '' };

export function appearanceOfJournalType(type: number | undefined): JournalTypeAppearance {
  return appearances[type as WorkerJournalType] ?? ofUnknownType;
}

function entry(icon: string, color: JournalColor, name: string): JournalTypeAppearance {
  return { icon: `${icon}-outline`, color, name: `worker_journal_type_${name}` };
}
