/*
 * Checks with sources in memory which components count as used by pages and which as shown by the
 * gallery.
 */
import { expect, test } from 'vitest';
import { missingInGallery } from './missingInGallery';

test('lists components that pages use, but that the gallery shows neither directly nor within others', () => {
  const uses = (...names: string[]) =>
    names.map((name) => `import { X } from '@/component/${name}';`).join('\n');
  // Button brings Ring into the gallery by its relative import. Link is only reached by the page's
  // lazy import, so it alone is reported; `press` has no .tsx file.
  const sources = {
    'gallery/sections/buttons.tsx': uses('button/Button'),
    'src/component/button/Button.tsx': "import { Ring } from './Ring';",
    'src/component/button/Ring.tsx': '',
    'src/component/button/Link.tsx': '',
    'src/component/button/LinkPart.tsx': '',
    'src/component/button/press.ts': '',
    'src/earn/screens/Page.tsx': `${uses('button/Button', 'button/Ring', 'button/press')}
const Link = lazy(() => import('@/component/button/Link'));
import type { Props } from '@/component/button/LinkPart';`,
  };
  // Imported types and modules without components don't count.
  expect(missingInGallery(sources)).toEqual(['src/component/button/Link']);
});
