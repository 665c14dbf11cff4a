/*
 * Renders a small table of trading fees with one row per market. Each row's market prefix selects
 * two fields of the membership, which `percent` formats and `rates` joins into one text, maker
 * first and taker second. The header and the rows take their flex values from the same weights,
 * which keeps the columns aligned.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Membership } from '../../../state/accountInfo';

/**
 * The second column gets twice the share of the first, so of 220 the split is roughly one third to
 * two thirds.
 */
const layout = { width: 220, weights: [1, 2] } as const;

/**
 * Rates are fractions, so '0.001' becomes "0.1%". Plain floating point would show tails here: 0.07
 * * 100 gives 7.000000000000001. A missing field is neither string nor number and gives a dash.
 */
const percent = (rate: unknown) =>
  typeof rate === 'string' || typeof rate === 'number'
    ? `${new SafeDecimal(rate).times(100).toFixed()}%`
    : '–';

/** What the user pays on each market. */
export const VipTableView = ({ membership }: { membership: Membership }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The prefix must match the membership's field names: 'coin' reads `coin_maker_fee_rate` and
  // `coin_taker_fee_rate`.
  const rates = (market: string) =>
    `${percent(membership[`${market}_maker_fee_rate`])} / ${percent(membership[`${market}_taker_fee_rate`])}`;
  // The translated title is also the React key of its row, so the three titles must differ in
  // every language.
  const rows = [
    [st('vip_spot'), rates('coin')],
    [st('vip_margin'), rates('leverage')],
    [st('vip_futures'), rates('futures')],
  ] as const;
  const [first, second] = layout.weights;
  return (
    <View role="table" aria-label={st('vip_fees')} style={style.table}>
      <View role="row" style={style.header}>
        <Text role="columnheader" style={[style.title, { flex: first }]}>
          {st('vip_market')}
        </Text>
        <Text role="columnheader" style={[style.title, { flex: second }]}>
          {st('vip_maker_taker')}
        </Text>
      </View>
      {rows.map(([market, rate]) => (
        <View key={market} role="row" style={style.row}>
          <Text role="cell" style={[style.cell, { flex: first }]}>
            {market}
          </Text>
          <Text role="cell" style={[style.cell, { flex: second }]}>
            {rate}
          </Text>
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  table: { width: layout.width, alignSelf: 'center', overflow: 'hidden', borderRadius: 8 },
  header: { minHeight: 36, flexDirection: 'row', alignItems: 'center', backgroundColor: t.c_F2F4F7_26282C },
  title: { paddingHorizontal: 4, fontSize: 12, fontWeight: '700', textAlign: 'center', color: t.accent },
  row: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
  cell: {
    paddingHorizontal: 4,
    fontSize: 11,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
