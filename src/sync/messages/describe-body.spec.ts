/*
 * Checks how a message body is shortened for the log: ids and fields that are nowhere a text stay
 * readable, other values shrink to their length. The XML bodies come from request classes through
 * `serializeRequest`, the JSON body from a plain object.
 */
import { describeBody } from './describe-body';
import { MobileSendReportDataRequest } from './documents/mobile-send-report-data';
import { MobileSendSignatureRequest } from './documents/mobile-send-signature';
import { serializeRequest } from './request-body';

it('keeps of a report what the office can be asked for, and no answer', () => {
  const SentTS = '2024-05-10T09:30:00+02:00';
  const ReportData = [
    { ReportIndex: 1, ParentIndex: 0, Name: 'Pressure', Value: '2.1' },
    { ReportIndex: 2, ParentIndex: 0, Name: 'Remark', Value: 'Öl & "Wasser"' },
    { ReportIndex: 3, ParentIndex: 0, Name: 'Next', Value: '2024-05-11T00:00:00+02:00' },
  ];
  const request = new MobileSendReportDataRequest({ SentTS, CallID: 'C-17', CallNr: 17, ReportData });
  const item = (index: number, name: number, value: number) =>
    `<ReportItem><ReportIndex>${index}</ReportIndex><ParentIndex>0</ParentIndex>` +
    `<Name>(${name} characters)</Name><Value>(${value} characters)</Value></ReportItem>`;
  // The remark counts 13 characters because an escaped character counts as one. The third value
  // reads like a time and is hidden all the same, since `Value` is a text field. The empty
  // `Sender` has no text to replace.
  expect(describeBody(serializeRequest(request))).toBe(
    `<MobileSendReportData><SentTS>${SentTS}</SentTS><CallID>C-17</CallID><CallNr>17</CallNr>` +
      `<Sender></Sender><ReportData>${item(1, 8, 3)}${item(2, 6, 13)}${item(3, 4, 25)}</ReportData></MobileSendReportData>`,
  );
});

it('keeps no stroke of a signature', () => {
  const request = new MobileSendSignatureRequest({ CallNr: 17, PolyLines: 'AAAsE1gn', Type: 0 });
  expect(describeBody(serializeRequest(request))).toContain('<PolyLines>(8 characters)</PolyLines>');
});

it('keeps of JSON numbers, states, times and ids', () => {
  const body = {
    Id: 17,
    State: 4,
    From: '2024-05-10T07:30:00.000Z',
    CallID: 'C-17',
    Phone: '05999 1',
    x: null,
  };
  expect(JSON.parse(describeBody(JSON.stringify(body)))).toEqual({ ...body, Phone: '(7 characters)' });
});
