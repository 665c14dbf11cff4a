import { expect, test, vi } from 'vitest';
import { savePicture } from './savePicture.web';

test.each([
  ['data:image/jpeg;name=s61x_1798441950501;base64,AAAA', 's61x_1798441950501.jpg'],
  ['data:image/jpeg;base64,AAAA', 'velkor.jpg'],
])('saves %s as %s', async (address, name) => {
  const names: string[] = [];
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
