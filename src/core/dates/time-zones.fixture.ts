/** The minutes from local time to UTC in July tell whether the switch took effect. */
const summerOffsets = { 'Europe/Berlin': -120, 'Europe/London': -60, 'America/New_York': 240, UTC: 0 };

/** Declares the same tests once in each of the time zones that show what a single one hides. */
export function describeInTimeZones(name: string, declareTests: () => void): void {
  describe.each(Object.entries(summerOffsets))(`${name} in %s`, (zone, offset) => {
    const before = process.env['TZ'];
    beforeAll(() => {
      process.env['TZ'] = zone;
      expect(new Date(2024, 6, 1).getTimezoneOffset()).toBe(offset);
    });
    afterAll(() => {
      if (before === undefined) delete process.env['TZ'];
      else process.env['TZ'] = before;
    });
    declareTests();
  });
}
