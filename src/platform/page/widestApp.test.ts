/*
 * Keeps `widestApp` equal to the width in `index.html`, which can't import it.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { widestApp } from './widestApp';

test('browsers and tablets use the same maximum width', () => {
  expect(readFileSync('index.html', 'utf8')).toContain(`max-width: ${widestApp}px;`);
});
