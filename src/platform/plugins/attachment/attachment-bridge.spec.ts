import { Directory, Filesystem } from '@capacitor/filesystem';
import { AttachmentBridge } from './attachment-bridge';

it('stores a file that the server has written in lines', async () => {
  await new AttachmentBridge().saveFile('17/plan.pdf', 'JVBE\r\nRi0x\r\nLjQ=');
  const { size } = await Filesystem.stat({ path: '17/plan.pdf', directory: Directory.Documents });
  expect(size).toBe('%PDF-1.4'.length);
});
