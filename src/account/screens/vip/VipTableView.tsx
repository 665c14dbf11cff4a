/*
 * Renders the maker and taker rate of three markets as a table. The rates come from `fees`; `own`
 * serves only for comparison and adds a crossed-out rate above each one that is lower. Header and
 * rows take their widths from the same weights, which keeps the columns aligned. Pressing a column
 * title explains the term.
 */
import { Text, View } from 'react-native';
import type { MarketFees } from '@/account/vip/marketFees';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

/** Minimum width of the table, and relative widths of the column for the market and of both rates together. */
const layout = { width: 220, weights: [1, 2] } as const;

interface Props {
  /**
   * For each market the maker rate comes first, then the taker rate. The position alone tells them
   * apart, and a missing rate is shown as "--".
   */
  fees: MarketFees;
  /** The user's current fees, crossed out next to lower ones. */
  own?: MarketFees;
  /** Name of the table for screen readers. */
  label?: string;
}

/** Maker and taker fees of a level by market. */
export const VipTableView = ({ fees, own: currentFees = fees, label }: Props) => {
  const st = useStr();
  // `percent` below asks for up to four decimals of the percentage: 0.000475 becomes 0.0475%, and
  // 0.0005 becomes 0.05%.
  const num = useNum();
  const style = useStyle(styles);
  const percent = (rate: number) => num(rate, { style: 'percent', precision: 4, rounding: 'half_up' });
  // In the same order as the rates in `MarketFees`.
  const sides = [
    [st('vip_maker'), st('vip_maker_text')],
    [st('vip_taker'), st('vip_taker_text')],
  ] as const;
  // The second value is the key in `MarketFees`. `as const` keeps it a literal type, so that
  // `fees[market]` is checked by the compiler.
  const rows = [
    [st('vip_spot'), 'spot'],
    [st('vip_leveraged'), 'leveraged'],
    [st('vip_futures'), 'futures'],
  ] as const;
  // The market takes one part and the rates two, which `side` then splits equally between maker
  // and taker.
  const [marketWeight, ratesWeight] = layout.weights;
  return (
    <View role="table" aria-label={label} style={style.table}>
      <View role="row" style={[style.row, style.header]}>
        <Text role="columnheader" style={[style.title, { flex: marketWeight }]}>
          {st('vip_market')}
        </Text>
        <View style={[style.sides, { flex: ratesWeight }]}>
          {sides.map(([title, content]) => (
            <View key={title} role="columnheader" style={style.side}>
              <View>
                <DottedUnderlineText
                  value={title}
                  onPress={() => showExplanation({ title, content })}
                  textStyle={style.title}
                />
              </View>
            </View>
          ))}
        </View>
      </View>
      {rows.map(([name, market]) => (
        <View key={market} role="row" style={style.row}>
          <Text role="cell" style={[style.market, { flex: marketWeight }]}>
            {name}
          </Text>
          <View style={[style.sides, { flex: ratesWeight }]}>
            {fees[market].map((rate, index) => {
              // Without `own` the fees are compared with themselves, so nothing is crossed out.
              // `NaN` has the same effect for a missing rate, as each comparison with it is false.
              // With a current rate of 0.0005 and a new one of 0.000475, the cell shows 0.05%
              // crossed out above 0.0475%; equal rates are shown once.
              const currentRate = currentFees[market][index] ?? Number.NaN;
              return (
                <View key={sides[index]?.[0]} role="cell" style={style.side}>
                  {rate < currentRate && <Text style={style.previousRate}>{percent(currentRate)}</Text>}
                  <Text style={style.rate}>{percent(rate)}</Text>
                </View>
              );
            })}
          </View>
        </View>
      ))}
    </View>
  );
};

/**
 * `row` has a minimum height and not a fixed one, so it can grow when a cell holds two rates.
 * `overflow` clips the header's background to the rounded corners of the table.
 */
const styles = createStyles((t) => ({
  table: { minWidth: layout.width, overflow: 'hidden', borderRadius: corner.card, backgroundColor: t.bgSub },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  header: { minHeight: 36, backgroundColor: t.fill },
  title: { ...font.label, fontWeight: '600', color: t.secondary },
  market: { ...font.body, color: t.accent },
  sides: { flexDirection: 'row', gap: 8 },
  side: { flex: 1, alignItems: 'flex-end' },
  rate: {
    ...font.large,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  previousRate: {
    ...font.label,
    fontVariant: ['tabular-nums'],
    textDecorationLine: 'line-through',
    color: t.secondary,
  },
}));
