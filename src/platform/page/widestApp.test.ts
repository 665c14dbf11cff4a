import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { widestApp } from './widestApp';

test('the app is as wide in browsers as on tablets', () => {
  expect(readFileSync('index.html', 'utf8')).toContain(`max-width: ${widestApp}px;`);
});
