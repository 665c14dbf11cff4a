import { expect, test } from 'vitest';
import { reportedLines } from './reportedLines';

const valid = `import { $num } from '@/base/texts/numbers';
const st = useStr();
$num(1);
tell({ $num, $st: st });
const read = ({ $st: st }: { $st: Translate }) => st('common_back');`;
const invalid = `const { $st } = useTranslators();
const price = (value: number, $num: FormatNum) => $num(value);
const rate = ({ $num }: Words) => $num(2);`;

test('reports locals named like the global functions', async () => {
  // The first five lines are valid.
  expect(await reportedLines('translations', 'names', `${valid}\n${invalid}`)).toEqual([6, 7, 8]);
});

const outsideRender = `export const Fee = () => {
  const st = useStr();
  const pay = () => tell($st('paid'));
  useEffect(() => void toast($st('hint')), []);
  return <Row title={st('fee')} onPress={() => ask($st('sure'))} onEnd={pay} />;
};
const titleOf = (fee: Fee) => $st(fee.title);`;
const duringRender = `export const FeeRow = () => <Row title={$st('fee')} />;
const Fees = memo(() => fees.map((fee) => <Row key={fee.id} title={$num(fee.size)} />));
const useFeeText = () => useMemo(() => $st('fee'), []);
export default function Page() { return $stn(1); }`;

// `st` and `num` render a view again when the language changes, `$st` and `$num` don't.
test('reports global functions called during a render', async () => {
  // The first seven lines run outside of a render.
  expect(await reportedLines('translations', 'render', `${outsideRender}\n${duringRender}`)).toEqual([
    8, 9, 10, 11,
  ]);
});
