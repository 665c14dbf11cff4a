import { expect, test, vi } from 'vitest';
import { savePicture } from './savePicture.web';

test.each([
  // `renderView` can add a file name to the address.
  ['data:image/jpeg;name=s61x_1798441950501;base64,AAAA', 's61x_1798441950501.jpg'],
  ['data:image/jpeg;base64,AAAA', 'velkor.jpg'],
])('saves %s as %s', async (address, name) => {
  const names: string[] = [];
  // Creates a link that records the file name instead of downloading the picture.
  vi.stubGlobal('document', {
    createElement: () => ({
      click() {
        names.push(this.download);
      },
      download: '',
    }),
  });
  await savePicture(address);
  vi.unstubAllGlobals();
  expect(names).toEqual([name]);
});
