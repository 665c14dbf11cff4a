import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { figureOf } from '@/network/answer/fields';
import type { Membership } from '../../state/accountInfo';

const layout = { width: 220, weights: [1, 2] } as const;

/** What the user pays on each market. */
export const VipTableView = ({ membership }: { membership: Membership }) => {
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  const rateOf = (market: string, side: 'maker' | 'taker') => {
    const rate = membership[`${market}_${side}_fee_rate`];
    return $num(figureOf(rate), { style: 'percent' });
  };
  const rows = [
    [st('vip_spot'), 'coin'],
    [st('vip_margin'), 'leverage'],
    [st('vip_futures'), 'futures'],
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
      {rows.map(([name, market]) => (
        <View key={market} role="row" style={style.row}>
          <Text role="cell" style={[style.cell, { flex: first }]}>
            {name}
          </Text>
          {/* Apart from each other, so that they stand in the order of their title in every language. */}
          <View role="cell" style={[style.rates, { flex: second }]}>
            <Text style={style.cell}>{rateOf(market, 'maker')}</Text>
            <Text style={style.cell}>/</Text>
            <Text style={style.cell}>{rateOf(market, 'taker')}</Text>
          </View>
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  table: { width: layout.width, alignSelf: 'center', overflow: 'hidden', borderRadius: 8 },
  header: { minHeight: 36, flexDirection: 'row', alignItems: 'center', backgroundColor: t.fill },
  title: { paddingHorizontal: 4, fontSize: 12, fontWeight: '700', textAlign: 'center', color: t.accent },
  row: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
  rates: { flexDirection: 'row', justifyContent: 'center' },
  cell: {
    paddingHorizontal: 2,
    fontSize: 11,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
