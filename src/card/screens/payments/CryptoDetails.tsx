/*
 * Breaks a card payment down into rows: the plain amount, the charged fees and the total.
 * `CryptoDetails` gets the fees and the total from the `paymentSums` helpers, formats them with
 * `useCardFigures` and passes finished strings to `Row`, which just lays them out. Without fees,
 * the total row stands alone. `isNotCharged` decides whether the total is crossed out, and
 * together with the payment's sign whether a note appears below it.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { paymentSignOf } from '@/card/issuers';
import type { CardPayment } from '@/card/paymentTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { TipButton } from '@/component/form/TipButton';
import { type FeeName, feesOf, isNotCharged, totalOf } from './paymentSums';

/**
 * Keyed by `FeeName`, so a fee name added there doesn't compile until it has a title here. The
 * help text is optional: `fee_amount` has none, so its row gets no `TipButton`.
 */
const feeTexts: Record<FeeName, [title: PlainMessageId, help?: PlainMessageId]> = {
  fee_amount: ['card_fee'],
  cross_fee_amount: ['card_fee_cross', 'card_fee_cross_text'],
  atm_withdraw_fee_amount: ['card_fee_atm', 'card_fee_atm_text'],
};

interface RowProps {
  title: string;
  /** Explanation of the title. */
  help?: string;
  value: string;
  /** Crosses out the value, as no money was moved. */
  isCrossedOut?: boolean;
  note?: string;
  isTotal?: boolean;
}

/**
 * Later entries of a style array win. A crossed-out total therefore keeps the size and weight of
 * `total`, but takes the secondary color of `crossedOut`.
 */
const Row = ({ title, help, value, isCrossedOut = false, note, isTotal = false }: RowProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={[style.caption, isTotal && style.total]}>{title}</Text>
      {help !== undefined && <TipButton about={title} tip={help} />}
      <View style={style.end}>
        <Text style={[style.value, isTotal && style.total, isCrossedOut && style.crossedOut]}>{value}</Text>
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
    </View>
  );
};

/** Amount, fees and total of a payment. */
export const CryptoDetails = memo(({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const { coin } = payment;
  // Also decides about the amount row: with two fees the box has four rows, with none it has one.
  const chargedFees = feesOf(payment);
  // Brings its own coin, while the amount and the fees are formatted in `payment.coin`.
  const total = totalOf(payment);
  const isIncoming = paymentSignOf(payment) === '+';
  return (
    <View style={style.box}>
      {chargedFees.length > 0 && <Row title={st('card_amount')} value={formatAmount(payment.amount, coin)} />}
      {chargedFees.map(([name, fee]) => {
        // For a fee without help, `help && st(help)` stays undefined, which is what `Row` tests
        // before it adds the tip.
        const [title, help] = feeTexts[name];
        return <Row key={name} title={st(title)} help={help && st(help)} value={formatAmount(fee, coin)} />;
      })}
      <Row
        isTotal
        title={st('card_total')}
        value={formatAmount(total.amount, total.coin)}
        isCrossedOut={isNotCharged(payment)}
        // Not for refunds: a failed one says nothing about the charge of its payment.
        note={isNotCharged(payment) && !isIncoming ? st('card_not_charged') : undefined}
      />
    </View>
  );
});
CryptoDetails.displayName = 'CryptoDetails';

const styles = createStyles((t) => ({
  box: { padding: 16, borderRadius: corner.card, gap: 8, backgroundColor: t.bgSub },
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 4 },
  caption: { flexShrink: 1, ...font.label, color: t.secondary },
  end: { flex: 1, alignItems: 'flex-end', paddingStart: 12 },
  value: { ...font.body, textAlign: 'right', color: t.accent, fontVariant: ['tabular-nums'] },
  total: { fontSize: 14, fontWeight: '600', color: t.accent },
  crossedOut: { textDecorationLine: 'line-through', color: t.secondary },
  note: { ...font.label, color: t.colorWarning },
}));
