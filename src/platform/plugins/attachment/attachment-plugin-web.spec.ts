import { Directory, Filesystem } from '@capacitor/filesystem';
import { AttachmentPluginWeb } from './attachment-plugin-web';

describe('AttachmentPluginWeb', () => {
  const plugin = new AttachmentPluginWeb();
  const input = () => document.querySelector('input')!;

  function choose(...files: Blob[]): void {
    Object.defineProperty(input(), 'files', { value: files });
    input().dispatchEvent(new Event('change'));
  }

  it('waits for the choice of files, also long after the page has its focus back', async () => {
    vi.useFakeTimers();
    const picked = plugin.getDocument({ filterForImages: true });
    expect(input()).toMatchObject({ accept: 'image/*', multiple: true });
    dispatchEvent(new Event('focus'));
    await vi.advanceTimersByTimeAsync(5000);
    vi.useRealTimers();

    const unreadable = { name: 'cloud.txt' } as unknown as Blob;
    choose(new File(['ü'], 'a.txt', { lastModified: 5 }), unreadable, new File(['b'], 'b.txt'));
    const { dataCall } = await picked;
    expect(dataCall.map(({ name, sharedFile }) => [name, !!sharedFile])).toEqual([
      ['a.txt', true],
      ['cloud.txt', false],
      ['b.txt', true],
    ]);
    expect(dataCall[0]).toMatchObject({
      modDate: 5,
      sharedFile: expect.stringMatching(/^data:.*;base64,w7w=$/),
    });
    expect(input()).toBeNull();
  });

  it('tells that no file was chosen', async () => {
    const picked = plugin.getDocument({ filterForImages: false });
    input().dispatchEvent(new Event('cancel'));
    await expect(picked).rejects.toBe('cancelled');
    expect(input()).toBeNull();
  });

  it.each([
    ['Record 1.2', 'application/pdf', 'Record 1.2.pdf'],
    ['R17_1.jpg', 'image/jpeg', 'R17_1.jpg'],
    ['R17_1.txt', '', 'R17_1.txt'],
  ])('shares "%s" of the type "%s" as %s', async (fileName, fileType, expected) => {
    const share = vi.fn(async (_data: { files: File[] }) => undefined);
    vi.stubGlobal('navigator', { canShare: () => true, share });
    await plugin.sendFile({ fileName, fileType, base64: 'QQ==' });
    vi.unstubAllGlobals();
    expect(share.mock.lastCall?.[0].files[0].name).toBe(expected);
  });

  it('turns back the time of a file in the store that it shares with the file plugin', async () => {
    const file = { path: 'a.txt', directory: Directory.Documents };
    await Filesystem.writeFile({ ...file, data: 'QQ==' });
    await plugin.setModifyDate({ fileUri: 'a.txt', lastModify: '1000' });
    expect(await plugin.getModifyDate({ fileUri: 'a.txt' })).toEqual({ modDate: '1000' });
    await expect(plugin.setModifyDate({ fileUri: 'b.txt', lastModify: '1000' })).rejects.toThrow();
    expect(await Filesystem.readFile(file)).toEqual({ data: 'QQ==' });
  });
});
