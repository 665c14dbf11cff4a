/*
 * Lints short sources with one rule at a time and compares the reported line numbers, which count
 * from the first accepted line.
 */
import { expect, test } from 'vitest';
import { refusedLines } from './refusedLines';

const fine = `import { $num } from '@/base/texts/numbers';
const st = useStr();
$num(1);
tell({ $num, $st: st });
const read = ({ $st: st }: { $st: Translate }) => st('common_back');`;
/**
 * A destructured constant, a parameter and a destructured parameter each declare a local with a
 * reserved name.
 */
const refused = `const { $st } = useTranslators();
const price = (value: number, $num: WriteNumber) => $num(value);
const rate = ({ $num }: Words) => $num(2);`;

test('only the global functions are called $st and $num', async () => {
  expect(await refusedLines('translators', 'names', `${fine}\n${refused}`)).toEqual([6, 7, 8]);
});

/**
 * Handlers and the callback of `useEffect` run later, and `titleOf` is named neither like a view
 * nor like a hook.
 */
const drawnInTime = `export const Fee = () => {
  const st = useStr();
  const pay = () => tell($st('paid'));
  useEffect(() => void toast($st('hint')), []);
  return <Row title={st('fee')} onPress={() => ask($st('sure'))} onEnd={pay} />;
};
const titleOf = (fee: Fee) => $st(fee.title);`;
/**
 * The search climbs from `map` and `useMemo` callbacks to the function around them, here `Fees`
 * and `useFeeText`.
 */
const drawnOnce = `export const FeeRow = () => <Row title={$st('fee')} />;
const Fees = memo(() => fees.map((fee) => <Row key={fee.id} title={$num(fee.size)} />));
const useFeeText = () => useMemo(() => $st('fee'), []);
export default function Page() { return $stn(1); }`;

test('what a view writes while it is drawn follows the language', async () => {
  expect(await refusedLines('translators', 'drawn', `${drawnInTime}\n${drawnOnce}`)).toEqual([8, 9, 10, 11]);
});
