import { takePhoto } from '@/platform/pictures';

test('a photo of an iPhone comes as a picture that every device shows, also a small one', async () => {
  const [photo] = await takePhoto({ shrink: true });
  expect(photo).toMatchObject({ type: 'image/jpeg', fileName: 'IMG_1.jpg' });
});
