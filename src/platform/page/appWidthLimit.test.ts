/*
 * Compares `index.html` as plain text, so its spacing must match too: `max-width: 480px;`.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { appWidthLimit } from './appWidthLimit';

test('browsers and tablets use the same maximum width', () => {
  expect(readFileSync('index.html', 'utf8')).toContain(`max-width: ${appWidthLimit}px;`);
});
