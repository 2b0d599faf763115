/** Pixels of a column up to which its head has room for two letters, and for a short name. */
const lettersWidth = 110;
const shortNameWidth = 190;

export interface DayLabel {
  readonly title: string;
  readonly subtitle: string;
  /** The day is written out. */
  readonly isWide: boolean;
}

/** What stands over a day: as much as its column has room for. */
export function dayLabel(day: Date, columnWidth: number, language: string): DayLabel {
  const write = (options: Intl.DateTimeFormatOptions) => dateFormat(language, options).format(day);
  if (columnWidth <= lettersWidth) {
    const subtitle = String(day.getDate()).padStart(2, '0');
    return { title: weekdayLetters(day, language), subtitle, isWide: false };
  }
  if (columnWidth <= shortNameWidth) {
    const subtitle = write({ day: '2-digit', month: '2-digit', year: 'numeric' });
    return { title: write({ weekday: 'short' }), subtitle, isWide: false };
  }
  return { title: write({ weekday: 'long' }), subtitle: longDate(day, language), isWide: true };
}

export function longDate(day: Date, language: string): string {
  return dateFormat(language, { dateStyle: 'long' }).format(day);
}

/** The month of the days shown, or both months when they end in another. */
export function monthLabel(days: readonly Date[], language: string): string {
  const names = [days[0], days[days.length - 1]].map(dateFormat(language, { month: 'short' }).format);
  return [...new Set(names)].join(' / ');
}

export function timeOfDay(date: Date): string {
  return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
}

/** Two letters, or three in languages where two days begin alike. */
function weekdayLetters(day: Date, language: string): string {
  const { format } = dateFormat(language, { weekday: 'short' });
  const firstLetters = (count: number) => (date: Date) => format(date).replace('.', '').slice(0, count);
  const week = Array.from({ length: 7 }, (_, index) => new Date(2024, 0, 1 + index));
  const areTwoEnough = new Set(week.map(firstLetters(2))).size === week.length;
  return firstLetters(areTwoEnough ? 2 : 3)(day);
}

const formats = new Map<string, Intl.DateTimeFormat>();

/** Making one takes far longer than using it. Dates in English are written the British way, as everywhere. */
function dateFormat(language: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = language + JSON.stringify(options);
  const locale = language === 'en' ? 'en-GB' : language;
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, options);
  formats.set(key, format);
  return format;
}
