import { File } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { DownloadImage } from '@/platform/downloadImage';
import { takePhoto } from '@/platform/pictures';

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn(async () => undefined) }));
test.each([true, false])(
  'a photo of an iPhone comes as a picture that every device shows (smaller: %s)',
  async (shrink) => {
    const [photo] = await takePhoto({ shrink });
    expect(photo).toMatchObject({ type: 'image/jpeg', fileName: 'IMG_1.jpg' });
  },
);
test('a picture of the web is offered to the photos, and one that is gone fails', async () => {
  const fetched = jest.spyOn(File, 'downloadFileAsync');
  fetched.mockImplementationOnce(async (_, to) => to as File);
  expect(DownloadImage('')).toBeNull();
  expect(await DownloadImage('https://a/code.jpg')).toEqual({ statusCode: 200 });
  expect(shareAsync).toHaveBeenCalledWith(expect.stringMatching(/\.jpg$/), { mimeType: 'image/jpeg' });
  fetched.mockRejectedValueOnce(new Error('404'));
  await expect(DownloadImage('https://a/gone.jpg')).rejects.toThrow('404');
});
