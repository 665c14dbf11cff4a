/*
 * Shows a single card payment from its header down to the row for receipts. The page passes the
 * route's issuer, id and optional `record` to `useCardPayment` and hands the resulting payment
 * down to the sections. Several of them return null if they don't apply, so the page itself tests
 * neither kind nor status. Without a payment, `PaymentLoadingOrMissing` takes over with the rest
 * of the query.
 */
import Copy from 'lucide-react-native/icons/copy';
import Receipt from 'lucide-react-native/icons/receipt-text';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { issuers, toIssuer } from '@/card/issuers';
import type { CardPayment } from '@/card/paymentTerms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { StaleNotice } from '@/component/list/StaleNotice';
import { Page } from '@/component/page/Page';
import { ParamsList } from '@/component/row/ParamsList';
import { SettingItem } from '@/component/row/SettingItem';
import { copyText } from '@/component/toast/copyText';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { CryptoDetails } from './CryptoDetails';
import { DeclineReason } from './DeclineReason';
import { PaymentAmount } from './PaymentAmount';
import { PaymentIcon } from './PaymentIcon';
import { paymentKinds } from './paymentKinds';
import { PaymentLoadingOrMissing } from './PaymentLoadingOrMissing';
import { PaymentRebate } from './PaymentRebate';
import { RelatedPayment } from './RelatedPayment';
import { StatusText } from './StatusText';
import { useCardPayment } from './useCardPayment';
import { useTranslateAmount as usePaymentAmounts } from './useTranslateAmount';

/**
 * The merchant's name falls back with `||` instead of `??`, so that an empty name also becomes
 * "--" and the heading is never blank.
 */
const PaymentHeader = ({ payment }: { payment: CardPayment }) => {
  const style = useStyle(styles);
  return (
    <View style={style.header}>
      <PaymentIcon payment={payment} size={56} />
      <Text role="heading" style={style.merchant}>
        {payment.merchant_name || '--'}
      </Text>
      <PaymentAmount payment={payment} style={style.amount} />
      <StatusText payment={payment} />
    </View>
  );
};

/** Number of the payment, which support asks for. */
const PaymentNumber = ({ id }: { id: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.number}>
      <Text style={style.caption}>{st('word_number')}</Text>
      <Text selectable style={style.id}>
        {id}
      </Text>
      <TouchableOpacity aria-label={st('card_payment_copy')} onPress={() => copyText(id)} style={style.copy}>
        <Copy size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Builds pairs of title and value for `ParamsList`. The `&&` chains leave the value empty if a
 * field is missing, and `omitEmpty` is set for such rows. The time is the exception: without
 * `create_at` it becomes "--", so its row has a value in any case.
 */
const PaymentDetails = ({ payment }: { payment: CardPayment }) => {
  const st = useStr();
  const { year_second } = useDateFormatter();
  // Both are finished display strings, and the last row compares them as such. If both read "12.50
  // EUR", the converted amount is undefined; if the original reads "10.00 GBP", both rows have a
  // value. A change to the formatting of just one of them would make equal amounts look different
  // and bring the second row back.
  const { displayBillAmount, displayLocalAmount } = usePaymentAmounts(payment);
  const { issuer, kind, create_at, card_number, account_currency, origin_currency } = payment;
  return (
    <ParamsList
      omitEmpty
      data={[
        { title: st('card_payment_kind'), value: kind && st(paymentKinds[kind].name) },
        { title: st('word_time'), value: create_at ? year_second(create_at) : '--' },
        { title: st(issuers[issuer].name), value: card_number && `•••• ${card_number}` },
        { title: st('card_payment_original'), value: origin_currency && displayLocalAmount },
        {
          // In the currency of the card's account, unless it equals the original amount.
          title: st('card_payment_converted'),
          value: displayBillAmount === displayLocalAmount ? undefined : account_currency && displayBillAmount,
        },
      ]}
    />
  );
};

/** Receipts can be added only to completed payments. Without any, the row shows the user's remark. */
const Receipts = ({ payment }: { payment: CardPayment }): ReactNode => {
  const st = useStr();
  const { issuer, id, kind, status, reimb_voucher_file, reimb_voucher_remark } = payment;
  // The kind counts as well as the status: a successful payment of another kind, or of an unknown
  // one, gets no row either.
  if (kind !== 'PAYMENT' || status !== 'SUCCESS') return null;
  // Files take precedence over the remark. With two files and a remark the row shows the count for
  // 2; with no file it shows the remark, and with an empty remark the invitation to add something.
  const count = reimb_voucher_file.length;
  return (
    <SettingItem
      icon={Receipt}
      title={st('card_receipts')}
      value={count ? st('card_receipts_count', { count }) : reimb_voucher_remark || st('word_add')}
      noDivider
      onPress={() => navigate('PayCardVoucher', { issuer, id })}
    />
  );
};

/** Details of a payment: state, fees, refunds and receipts. */
export default function PayCardOrderDetail() {
  // Missing route params become an empty object, so the hooks below still run in the same order,
  // with `issuer`, `id` and `record` undefined.
  const st = useStr();
  const style = useStyle(styles);
  // `record`: the payment as listed on the previous page, shown until its details are loaded.
  const { issuer, id, record } = useParams('PayCardOrderDetail') ?? {};
  // `payment` is split off because `PaymentLoadingOrMissing` takes the query without it. The
  // payment is tested before the error: if loading fails while a payment is at hand, the page
  // stays and gets a `StaleNotice` with a retry; without a payment, the error is left to
  // `PaymentLoadingOrMissing`.
  const { payment, ...query } = useCardPayment(toIssuer(issuer), id, record);
  return (
    <Page title={st('card_payment')}>
      {payment ? (
        <>
          <PaymentHeader payment={payment} />
          {Boolean(query.error) && <StaleNotice error={query.error} onRetry={query.refetch} />}
          <View style={style.content}>
            <DeclineReason payment={payment} />
            <CryptoDetails payment={payment} />
            <PaymentRebate payment={payment} />
            <RelatedPayment payment={payment} />
            <View>
              <PaymentDetails payment={payment} />
              <PaymentNumber id={payment.id} />
            </View>
          </View>
          <Receipts payment={payment} />
        </>
      ) : (
        <PaymentLoadingOrMissing {...query} />
      )}
    </Page>
  );
}

/**
 * `copy` makes a touch area of 44 around an icon of 16, which leaves (44 − 16) / 2 = 14 on each
 * side. The end margin of −14 cancels that, so the icon lines up with the edge of the content. If
 * the icon's size changes, the margin has to change too.
 */
const styles = createStyles((t) => ({
  header: { alignItems: 'center', gap: 4, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 24 },
  merchant: { paddingTop: 8, ...font.large, textAlign: 'center', color: t.accent },
  amount: { ...font.figure, textAlign: 'center' },
  content: { gap: 12, paddingHorizontal: 16 },
  number: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  caption: { ...font.body, color: t.accentSub },
  id: {
    flex: 1,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  copy: {
    width: 44,
    height: 44,
    marginStart: -12,
    marginEnd: -14,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
