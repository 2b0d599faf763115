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
  ...createLocalAttachmentItem(name, noon + seconds * 1000, 3, 17),
  isSent,
});
const row = (Name: string, Origin = mobile) =>
  createServerAttachmentItem({ Nr: 4, QvId: 17, Name, Origin, ModifiedAt: new Date(noon) });

it.each([
  [16, client, inSync, localNewer],
  [-15, client, inSync, localNewer],
  [-16, client, serverNewer, serverNewer],
  [-60, mobile, inSync, localNewer],
])('a file %i s newer than the row of origin %i', (seconds, origin, stateOfCopy, stateOfChanged) => {
  const states = [true, false].map((isSent) => {
    const files = compareAttachments([local('a.pdf', seconds, isSent)], [row('a.pdf', origin)]);
    return files[0].syncState;
  });
  expect(states).toEqual([stateOfCopy, stateOfChanged]);
});

it('lists what is here and there by its full name, capitals first', () => {
  const files = compareAttachments([local('a.pdf'), local('Report.pdf')], [row('report.pdf'), row('B')]);
  expect(files.map(({ fullName, syncState }) => [fullName, syncState])).toEqual([
    ['B', serverOnly],
    ['Report.pdf', localOnly],
    ['a.pdf', localOnly],
    ['report.pdf', serverOnly],
  ]);
  expect(files[0]).toMatchObject({ Name: 'B', fileExt: '', mimeType: null });
  expect(files[2]).toMatchObject({ mimeType: 'application/pdf', fileSize: 3, Nr: 0 });
});

it('has nothing more to send of a file that waits in the queue', () => {
  const [file] = compareAttachments([local('a.pdf', 0, true)], []);
  expect(file.syncState).toBe(inSync);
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
