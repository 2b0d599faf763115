/*
 * Checks the text that `serializeRequest` makes of a request, in XML and in JSON. The tests build
 * requests from values and compare the body, so the expected strings pin down the order of fields,
 * the escaping and the form of dates. The two formats differ for empty values: null leaves a plain
 * field out of XML but is written in JSON, and `withoutValue` makes an empty XML element but no
 * JSON member.
 */
import { unsetDate } from '../../core/dates/date-tests';
import { PingRequest } from './account/ping';
import { MobileLoginRequest } from './account/mobile-login';
import { CallConfirmRequest } from './calls/call-confirm';
import { CallCondition, CallFunctionCode, CallRequest } from './calls/call';
import { MobileSetCallStateRequest } from './calls/mobile-set-call-state';
import { MobileUpdateCallRequest } from './calls/mobile-update-call';
import { MobileSendReportDataRequest } from './documents/mobile-send-report-data';
import { MobileMaterialOrderRequest } from './material/mobile-material-order';
import { MobileSetLoadStatusRequest } from './material/mobile-set-load-status';
import { withoutValue } from './message-values';
import { serializeRequest } from './request-body';
import { MobileGetWorkerJournalRequest } from './working-time/mobile-get-worker-journal';
import { MobileSetWorkerJournalRequest } from './working-time/mobile-set-worker-journal';

const homeZone = process.env['TZ'];
// The expected texts hold local times with their offset, so the zone must not depend on the
// machine. Berlin is at +01:00 on the March days used here.
beforeAll(() => (process.env['TZ'] = 'Europe/Berlin'));
afterAll(() => (process.env['TZ'] = homeZone));

/**
 * Built before `beforeAll` sets the zone, which does not matter: a `Date` holds a moment, and the
 * zone counts only when it is written as text.
 */
const reportData = {
  Mandator: 1,
  Sender: { UserID: '4711', Platform: 0, DeviceID: 'dev-1' },
  SentTS: new Date('2024-03-05T13:07:09Z'),
  CallID: 'C-100',
  CallNr: 100,
  ReportType: 2,
  ReportData: [{ ReportIndex: 1, ParentIndex: 0, Name: 'Remark', Value: 'a<b & c' }],
};

describe('an XML body', () => {
  it('holds records, lists and dates in the order of the table', () => {
    expect(serializeRequest(new MobileSendReportDataRequest(reportData))).toBe(
      '<MobileSendReportData><Mandator>1</Mandator>' +
        '<Sender><UserID>4711</UserID><Platform>0</Platform><DeviceID>dev-1</DeviceID></Sender>' +
        '<SentTS>2024-03-05T14:07:09+01:00</SentTS><CallID>C-100</CallID><CallNr>100</CallNr>' +
        '<ReportType>2</ReportType><ReportData><ReportItem><ReportIndex>1</ReportIndex>' +
        '<ParentIndex>0</ParentIndex><Name>Remark</Name><Value>a&lt;b &amp; c</Value></ReportItem>' +
        '</ReportData></MobileSendReportData>',
    );
  });

  it('puts a sender of null as an empty element behind the plain fields', () => {
    // `Sender` is second in the table but lands behind `ReportType` when it is null. It is not
    // optional, so it still goes out, as an empty element.
    const body = serializeRequest(new MobileSendReportDataRequest({ ...reportData, Sender: null }));
    expect(body).toContain('<ReportType>2</ReportType><Sender></Sender><ReportData>');
  });

  it.each([
    ['never set', {}, '<MobileMaterialOrder></MobileMaterialOrder>'],
    ['undefined by a spread', { MaterialID: undefined }, '<MobileMaterialOrder></MobileMaterialOrder>'],
    ['null', { MaterialID: null }, '<MobileMaterialOrder></MobileMaterialOrder>'],
    [
      'without a value',
      { MaterialID: withoutValue },
      '<MobileMaterialOrder><MaterialID></MaterialID></MobileMaterialOrder>',
    ],
    [
      'set',
      { MaterialID: 'M1', Quantity: 1.5 },
      '<MobileMaterialOrder><MaterialID>M1</MaterialID><Quantity>1.5</Quantity></MobileMaterialOrder>',
    ],
  ] as const)('knows a field that is %s', (_state, values, body) => {
    // Null and `undefined` give the same body here, although null is a member of the request and
    // `undefined` is not. An empty element takes `withoutValue`.
    expect(serializeRequest(new MobileMaterialOrderRequest(values))).toBe(body);
  });

  it('leaves out the lists of a call only when they are null', () => {
    const proposals = {
      Condition: CallCondition.NichtAutomatischPlanbar,
      FunctionCode: CallFunctionCode.Terminvorschlaege,
      QVID: 12,
    };
    // `QVID` was given last and stands first, since the order of the table decides.
    const plainFields = '<Call><QVID>12</QVID><FunctionCode>1</FunctionCode><Condition>2</Condition>';
    // Lists that were never set go out as empty elements; the null in the next case is what
    // removes them.
    expect(serializeRequest(new CallRequest(proposals))).toBe(
      `${plainFields}<Spareparts></Spareparts><Orders></Orders></Call>`,
    );
    expect(serializeRequest(new CallRequest({ ...proposals, Spareparts: null, Orders: null }))).toBe(
      `${plainFields}</Call>`,
    );
  });

  // `unsetDate` leaves its element out, while false and 0 are values and are sent. An item of
  // `Packages` is a single text, so its element holds the text directly, with no field elements
  // inside.
  it.each([
    [new PingRequest(), '<Ping></Ping>'],
    [
      new CallConfirmRequest({ CallID: 3, TimeslotStart: unsetDate }),
      '<CallConfirm><CallID>3</CallID></CallConfirm>',
    ],
    [
      new MobileSetCallStateRequest({ AllowRescheduling: false, State: 4, Sender: { Platform: 0 } }),
      '<MobileSetCallState><Sender><Platform>0</Platform></Sender><State>4</State>' +
        '<AllowRescheduling>false</AllowRescheduling></MobileSetCallState>',
    ],
    [
      new MobileSetLoadStatusRequest({ Deliveries: [] }),
      '<MobileSetLoadStatus><Deliveries></Deliveries></MobileSetLoadStatus>',
    ],
    [
      new MobileSetLoadStatusRequest({
        Deliveries: [{ Nr: 7, Packages: [{ Identcode: 'P1' }, { Identcode: 'P2' }] }],
      }),
      '<MobileSetLoadStatus><Deliveries><Delivery><Nr>7</Nr><Packages><Identcode>P1</Identcode>' +
        '<Identcode>P2</Identcode></Packages></Delivery></Deliveries></MobileSetLoadStatus>',
    ],
  ])('of case %#', (request, body) => expect(serializeRequest(request)).toBe(body));
});

describe('a JSON body', () => {
  it('holds the members in the order of the table, dates as local texts', () => {
    // 23:00 UTC on 4 March is midnight on 5 March in Berlin, so the expected texts show the next
    // day.
    const day = new Date('2024-03-04T23:00:00Z');
    const journal = new MobileGetWorkerJournalRequest({ ToDate: day, FromDate: day, ResourceTag: 'R7' });
    expect(serializeRequest(journal)).toBe(
      '{"ResourceTag":"R7","FromDate":"2024-03-05T00:00:00+01:00","ToDate":"2024-03-05T00:00:00+01:00"}',
    );
    const login = new MobileLoginRequest({ Password: 'p', Username: 'u1' });
    expect(serializeRequest(login)).toBe('{"Username":"u1","Password":"p"}');
  });

  it('writes null, and no field that has no value', () => {
    const update = { Id: 5, Comment: null, Info: undefined, CustomerMail: withoutValue };
    // Only null survives of the three empty values: `undefined` never becomes a member of the
    // request, and `withoutValue` becomes one that holds `undefined`.
    expect(serializeRequest(new MobileUpdateCallRequest(update))).toBe('{"Id":5,"Comment":null}');
  });

  it('sends journal entries as they are, with dates in UTC', () => {
    // `localNote` is in no record table and still reaches the body, so the entries are not cut
    // down to their fields. Their dates are in UTC with milliseconds, unlike the local texts of
    // the journal request above, and `unsetDate` becomes null.
    const entry = { Nr: 1, Begin: new Date('2024-03-05T13:07:09Z'), End: unsetDate, localNote: 'kept' };
    expect(serializeRequest(new MobileSetWorkerJournalRequest({ Entries: [entry] }))).toBe(
      '{"Entries":[{"Nr":1,"Begin":"2024-03-05T13:07:09.000Z","End":null,"localNote":"kept"}]}',
    );
  });
});
