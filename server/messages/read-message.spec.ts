/*
 * Tests readMessage from both sides. Bodies written by the application's own serializeRequest have
 * to come back with the values that went in, and faulty bodies have to throw an error that names
 * the place of the fault. Both parts cover messages in XML, such as MobileSendReportData, and in
 * JSON, such as MobileUpdateCall.
 */
import { CallRequest } from '../../src/sync/messages/calls/call';
import { MobileUpdateCallRequest } from '../../src/sync/messages/calls/mobile-update-call';
import { MobileSendReportDataRequest } from '../../src/sync/messages/documents/mobile-send-report-data';
import { MobileSetLoadStatusRequest } from '../../src/sync/messages/material/mobile-set-load-status';
import type { MessageName } from '../../src/sync/messages/message-catalogue';
import { serializeRequest } from '../../src/sync/messages/request-body';
import { readMessage } from './read-message';

describe('readMessage', () => {
  it('reads what the application writes', () => {
    // The markup characters and both kinds of quotes in Value have to survive being escaped by the
    // writer and unescaped by the reader.
    const report = {
      Mandator: 1,
      Sender: null,
      SentTS: new Date(2024, 2, 5, 14, 7, 9),
      CallID: 'C-100',
      ReportType: 2,
      ReportData: [{ ReportIndex: 1, ParentIndex: 0, Name: 'Remark', Value: `a<b & "c's"` }],
    };
    const read = readMessage(
      'MobileSendReportData',
      serializeRequest(new MobileSendReportDataRequest(report)),
    );
    expect(read).toMatchObject({ CallID: 'C-100', ReportType: 2, ReportData: report.ReportData });
    // Dates stay texts when a message is read, so the test compares the moment and not the
    // spelling.
    expect(new Date(read.SentTS as string)).toEqual(report.SentTS);

    // A list within a list: each delivery brings its own packages, so the reader has to descend
    // twice and keep the order of the items.
    const Deliveries = [{ Nr: 7, Packages: [{ Identcode: 'P1' }, { Identcode: 'P2' }] }];
    const load = new MobileSetLoadStatusRequest({ ActualLocation: 'customer', Deliveries });
    expect(readMessage('MobileSetLoadStatus', serializeRequest(load))).toMatchObject({ Deliveries });

    const update = new MobileUpdateCallRequest({ Id: 17, Comment: 'Tür klemmt' });
    expect(readMessage('MobileUpdateCall', serializeRequest(update))).toMatchObject({
      Comment: 'Tür klemmt',
    });

    // Orders is not given here, yet the message that was read has it as an empty list.
    const proposals = new CallRequest({ QVID: 12, FunctionCode: 1, Condition: 2 });
    expect(readMessage('Call', serializeRequest(proposals))).toMatchObject({ QVID: 12, Orders: [] });
  });

  // Each row holds a message, a body and a piece of the complaint; toThrow looks for that piece
  // anywhere in the error's message. In the fourth row the opening tag takes 6 characters and the
  // closing one 7, so the stray line break is found at 13. The row with "constructor" passes only
  // if names are looked up as own properties, because plain objects inherit that one. Places count
  // list items from 1, hence ReportItem[2] and Entries[2], and the null before Editable draws no
  // complaint because null is accepted for a field.
  it.each<[MessageName, string, string]>([
    ['Ping', '', 'body: expected an opening tag at character 0, found nothing more'],
    ['Ping', '<Pong></Pong>', 'Pong: expected the element Ping'],
    ['Ping', '<Ping/>', 'body: expected an opening tag at character 0, found "<Ping/>"'],
    ['Ping', '<Ping></Ping>\n', 'Ping: expected the end of the body at character 13, found "\n"'],
    [
      'MobileSetCallState',
      '<MobileSetCallState><State>4</MobileSetCallState>',
      'MobileSetCallState/State: expected',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><State>4.5</State></MobileSetCallState>',
      'MobileSetCallState/State: 4.5 is no whole number',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><constructor>1</constructor></MobileSetCallState>',
      'MobileSetCallState/constructor: is no field of this message',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><State>4</State><CallNr>1</CallNr></MobileSetCallState>',
      'MobileSetCallState/CallNr: stands out of order or twice',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><Timestamp>2024-03-05</Timestamp></MobileSetCallState>',
      'is no date and time with its offset',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><Info>R&D</Info></MobileSetCallState>',
      'MobileSetCallState/Info: holds "&", which is no escaped character',
    ],
    [
      'MobileSetCallState',
      '<MobileSetCallState><Info>\u0007</Info></MobileSetCallState>',
      'holds the character 7, which XML forbids',
    ],
    [
      'MobileSendReportData',
      '<MobileSendReportData><ReportData><ReportItem><ReportIndex>1</ReportIndex></ReportItem><ReportItem><ReportIndex>x</ReportIndex></ReportItem></ReportData></MobileSendReportData>',
      'MobileSendReportData/ReportData/ReportItem[2]/ReportIndex: "x" is no whole number',
    ],
    ['MobileUpdateCall', '{"Id":"17"}', 'MobileUpdateCall/Id: "17" is no whole number'],
    ['MobileUpdateCall', '{"Id":17,"Name":"x"}', 'MobileUpdateCall/Name: is no field of this message'],
    [
      'MobileSetWorkerJournal',
      '{"Entries":[{"Nr":1},{"Nr":null,"Editable":"yes"}]}',
      'MobileSetWorkerJournal/Entries[2]/Editable: "yes" is no truth value',
    ],
    ['MobileLogin', '<MobileLogin></MobileLogin>', 'MobileLogin: is no JSON'],
  ])('refuses a faulty %s and names the place: %s', (name, body, complaint) => {
    // The call sits in a function so that toThrow can run it and catch the error.
    expect(() => readMessage(name, body)).toThrow(complaint);
  });
});
