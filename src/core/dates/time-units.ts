export const SecondsPer = { minute: 60, hour: 3600, day: 86400 } as const;

export const MinutesPer = { hour: 60, day: 1440 } as const;

export enum TimeUnit {
  Milisecond = 'millisecond',
  Second = 'second',
  Minute = 'minute',
  Hour = 'hour',
  Day = 'day',
}
