import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { execa } from 'execa';

/** Line numbers of `source` in which a rule reports something. `plugin`: its file in this folder, without ".js". */
export const reportedLines = async (plugin: string, rule: string, source: string) => {
  const folder = await mkdtemp(path.join(tmpdir(), 'lint-'));
  const config = path.join(folder, 'lint.json');
  const file = fileURLToPath(new URL(`${plugin}.js`, import.meta.url));
  const name = `${plugin}/${rule}`;
  await writeFile(config, JSON.stringify({ jsPlugins: [file], rules: { [name]: 'error' } }));
  await writeFile(path.join(folder, 'app.tsx'), source);
  // Turns off all other rules.
  const options = ['-A', 'all', '-D', name, '-c', config, '-f', 'unix', folder];
  const { stdout } = await execa('oxlint', options, { preferLocal: true, reject: false });
  await rm(folder, { recursive: true });
  return Array.from(stdout.matchAll(/app\.tsx:(\d+):/g), ([, line]) => Number(line));
};
