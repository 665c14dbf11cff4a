import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { execa } from 'execa';
import { expect, test } from 'vitest';

const fine = `[2, 1].toSorted();
new Intl.PluralRules('ar');
const read = (tap: Event, open = () => {}) => open();
new Date(2026, 0, 1);
globalThis.location?.pathname;`;
const refused = `new Intl.DisplayNames('de');
if (typeof window !== 'undefined') start();
crypto.subtle.digest('SHA-256', data);
new Intl.NumberFormat('de').formatToParts(1);
Date.parse(text);
new Date('1990/01/31');
new Date(\`\${day}T00:00\`);`;

test('what phones lack is refused, and nothing else', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'lint-'));
  const config = path.join(folder, 'lint.json');
  const plugin = fileURLToPath(new URL('phones.js', import.meta.url));
  await writeFile(config, JSON.stringify({ jsPlugins: [plugin], rules: { 'phones/gaps': 'error' } }));
  await writeFile(path.join(folder, 'app.ts'), `${fine}\n${refused}`);
  const options = ['-A', 'all', '-D', 'phones/gaps', '-c', config, '-f', 'unix', folder];
  const { stdout } = await execa('oxlint', options, { preferLocal: true, reject: false });
  await rm(folder, { recursive: true });
  const lines = Array.from(stdout.matchAll(/app\.ts:(\d+):/g), ([, line]) => Number(line));
  const first = fine.split('\n').length + 1;
  expect(lines.toSorted((a, b) => a - b)).toEqual(refused.split('\n').map((_, index) => first + index));
});
