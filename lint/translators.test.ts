import { expect, test } from 'vitest';
import { refusedLines } from './refusedLines';

const fine = `import { $num } from '@/base/texts/numbers';
const st = useStr();
$num(1);
tell({ $num, $st: st });
const read = ({ $st: st }: { $st: Translate }) => st('common_back');`;
const refused = `const { $st } = useTranslators();
const price = (value: number, $num: WriteNumber) => $num(value);
const rate = ({ $num }: Words) => $num(2);`;

test('only the global functions are called $st and $num', async () => {
  expect(await refusedLines('translators', 'names', `${fine}\n${refused}`)).toEqual([6, 7, 8]);
});
