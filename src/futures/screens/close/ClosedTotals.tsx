import { useTranslators } from '@/base/texts/numbers';
import { ParamsList } from '@/component/list/ParamsList';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '../../account/customAsset';
import { useCustomAssets } from '../../account/futuresAccount';
import { getDisplayCurrency } from '../../account/hiddenDemoMode';

const coinOf = ({ symbol }: FuturesPosition) => symbol.split('/')[1] ?? '';

/** What positions add up to, each coin by itself; nothing where that of one isn't known. */
const sumsOf = (
  positions: readonly FuturesPosition[],
  figureOf: (one: FuturesPosition) => Numeric | undefined,
) => {
  return [...new Set(positions.map(coinOf))].map((coin) => {
    const figures = positions.filter((one) => coinOf(one) === coin).map(figureOf);
    const sum = figures.reduce(
      (total: SafeDecimal | undefined, figure) => (figure === undefined ? undefined : total?.plus(figure)),
      new SafeDecimal(0),
    );
    return { coin, sum };
  });
};

/** What positions that are about to be closed are worth together, and what they bring. */
export const ClosedTotals = ({ ids }: { ids: readonly string[] }) => {
  const { $st, $num } = useTranslators();
  const held = useCustomAssets()?.positionIdMap;
  const positions = ids.flatMap((id) => held?.[id] ?? []);
  const textOf = (figureOf: Parameters<typeof sumsOf>[1], sign: 'auto' | 'always') =>
    sumsOf(positions, figureOf)
      .map(({ coin, sum }) => {
        const precision = getFuturesCoinPrecision(coin);
        return `${sum ? $num(sum, { precision, rounding: 'floor', sign }) : '--'} ${getDisplayCurrency(coin)}`;
      })
      .join('\n');
  return (
    <ParamsList
      data={[
        { title: $st('position_value_title'), value: textOf(({ positionValue }) => positionValue, 'auto') },
        { title: $st('position_open_pnl'), value: textOf(({ unrealizedPnl }) => unrealizedPnl, 'always') },
      ]}
    />
  );
};
