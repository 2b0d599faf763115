import { EnumAttachmentOrigins } from '../../../../core/entities/enums/calls/enum-attachment-origins';
import {
  AttachmentSyncState,
  createLocalAttachmentItem,
  createServerAttachmentItem,
} from './attachment-list-item';
import { compareAttachments } from './compare-attachments';
import { freeCopyName } from './copy-names';

const { attachment_origins_client: client, attachment_origins_mobile: mobile } = EnumAttachmentOrigins;
const { inSync, serverNewer, localNewer, localOnly, serverOnly } = AttachmentSyncState;
const noon = new Date(2024, 2, 5, 12).getTime();

const local = (name: string, seconds = 0, isSent = false) => ({
  ...createLocalAttachmentItem(name, noon + seconds * 1000, 'QUJD', 17),
  isSent,
});
const row = (Name: string, Origin = mobile) =>
  createServerAttachmentItem({ Nr: 4, QvId: 17, Name, Origin, ModifiedAt: new Date(noon) });

it.each([
  [15, client, inSync, inSync],
  [16, client, localNewer, localNewer],
  [16, mobile, localNewer, inSync],
  [-15, client, inSync, inSync],
  [-16, client, serverNewer, serverNewer],
  [-60, mobile, inSync, inSync],
])('a copy %i s newer than the row of origin %i', (seconds, origin, state, stateOnAndroid) => {
  const stateOf = (isAndroid: boolean) =>
    compareAttachments([local('a.pdf', seconds)], [row('a.pdf', origin)], isAndroid)[0].syncState;
  expect([stateOf(false), stateOf(true)]).toEqual([state, stateOnAndroid]);
});

it('lists what is here and there by its full name, capitals first', () => {
  const files = compareAttachments(
    [local('a.pdf'), local('Report.pdf')],
    [row('report.pdf'), row('B')],
    false,
  );
  expect(files.map(({ fullName, syncState }) => [fullName, syncState])).toEqual([
    ['B', serverOnly],
    ['Report.pdf', localOnly],
    ['a.pdf', localOnly],
    ['report.pdf', serverOnly],
  ]);
  expect(files[0]).toMatchObject({ Name: 'B', fileExt: '', mimeType: null });
  expect(files[2]).toMatchObject({ mimeType: 'application/pdf', fileSize: 3, Nr: 0 });
});

it('has nothing more to send of a file that waits in the queue, whatever the clocks say', () => {
  const files = compareAttachments(
    [local('a.pdf', 99, true), local('b.pdf', 0, true)],
    [row('a.pdf')],
    false,
  );
  expect(files.map(({ syncState }) => syncState)).toEqual([inSync, inSync]);
});

it.each([
  ['a.pdf', ['a.pdf'], 'a(1).pdf'],
  ['a.pdf', ['a.pdf', 'a(1).pdf'], 'a(2).pdf'],
  ['a(x).pdf', ['a(x).pdf'], 'a(x)(1).pdf'],
  ['a(x).pdf', ['a(x).pdf', 'a(x)(1).pdf'], 'a(x)(2).pdf'],
  ['IMG_1.JPG', ['IMG_1.jpg', 'img_1(1).jpg'], 'IMG_1(2).JPG'],
  ['README', ['README'], 'README(1)'],
])('keeps %s beside %j as %s', (name, names, copy) => {
  expect(
    freeCopyName(
      names.map((fullName) => ({ fullName })),
      name,
    ),
  ).toBe(copy);
});
