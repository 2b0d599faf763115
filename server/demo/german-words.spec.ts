import { demoRecords } from './demo-records';
import { inGerman, wordInGerman } from './german-words';

const read = /\.(Name2?|Text|Info|InfoFieldService|Comment|BillText|EquipmentName|\w*Unit)$/;
/** Names of people and places, keys, and what has its own record for each language. */
const stays = /^(Engineer|Task|Customer|ObjectHistory|ReportTemplateData|ReportData)\.Name$|^Translation/;
const alike = ['Motor', 'kg'];

it('has German for every text of the records that somebody reads', () => {
  const texts = Object.entries(demoRecords(new Date())).flatMap(([entity, records]) =>
    records
      .flatMap((record) => Object.entries(record))
      .filter(([field]) => read.test(`.${field}`) && !stays.test(`${entity}.${field}`))
      .map(([, text]) => String(text)),
  );
  const words = texts.filter((text) => /[a-z]{2}/.test(text) && !alike.includes(text));
  expect(words.filter((text) => wordInGerman(text) === text)).toEqual([]);
});

it('gives back word for word what the device has just sent', () => {
  const answer = { Comment: 'Lift', Info: 'Oven' };
  expect(inGerman(answer, '{"Changes":{"17":{"Comment":"Lift"}}}')).toEqual({
    Comment: 'Lift',
    Info: 'Ofen',
  });
});
