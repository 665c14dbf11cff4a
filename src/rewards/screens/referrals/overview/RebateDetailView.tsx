/*
 * Groups the user's rebates into the kinds of `rebateKinds` and shows them as a ring with the
 * total in the middle. Every kind gets a color, a sum and a text, and those with a sum above 0 go
 * into the ring.
 */
import { Text } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { ShareRing } from '@/earn/views/ShareRing';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rebateKinds } from '@/rewards/referrals/products';
import { useRebateStat } from '@/rewards/referrals/rebates';
import { Section } from './Section';

/** Chart of the rebates by product, with yesterday's changes. */
export const RebateDetailView = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { exchangeRate } = useExchangeRate();
  const { statInfo, loading } = useRebateStat();
  // The placeholder is for the first load only. After that, `!(… > 0)` in the next check also
  // catches a total that isn't a number, which `<= 0` would let through.
  if (!statInfo && loading)
    return (
      <Section title={st('rebate_by_kind')}>
        <SkeletonCard height={135} />
      </Section>
    );
  // Hidden until the first rebate.
  if (!statInfo || !(Number(statInfo.total) > 0)) return null;
  const shares = rebateKinds.map(({ title, color, types }) => {
    const rebates = statInfo.kinds.filter(({ rebate_type }) => types.includes(rebate_type));
    // Adds up one field over the records of this kind: totals of "1.5" and "2" give 3.5. A kind
    // without records gives 0 and is filtered out below.
    const sum = (field: 'total' | 'yesterday') =>
      rebates.reduce((sumSoFar, kind) => sumSoFar.plus(kind[field]), new SafeDecimal(0)).toNumber();
    const yesterdayIncrease = sum('yesterday');
    const text = (
      <>
        {valueText(sum('total'))}
        {yesterdayIncrease > 0 && (
          <Text
            style={style.yesterdayIncrease}
          >{` ${valueText(yesterdayIncrease, { sign: 'always' })}`}</Text>
        )}
      </>
    );
    return { name: st(title), color, value: sum('total'), text };
  });
  // The limit for the short form applies to the converted amount: a total of 12,000 at an exchange
  // rate of 0.9 is 10,800 and gets shortened, but at 0.5 it is 6,000 and is shown in full.
  return (
    <Section title={st('rebate_by_kind')}>
      <ShareRing
        shares={shares.filter(({ value }) => value > 0)}
        // A long amount doesn't fit into the ring.
        middle={valueText(statInfo.total, { short: Number(statInfo.total) * exchangeRate >= 10_000 })}
        caption={st('rebate_lineChart_desc_total')}
      />
    </Section>
  );
};

const styles = createStyles((t) => ({
  yesterdayIncrease: { color: t.increase },
}));
