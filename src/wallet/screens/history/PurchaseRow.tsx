/*
 * Draws one card purchase as a row of the history. The bought amount is formatted for its coin and
 * passed to `RecordSummary` with the payment note and the time, while the text for the order's
 * status goes beside it as the child. A tap opens the result page of the order, found by its `id`.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { withSign } from '@/platform/device/isRTL';
import type { CardOrder } from '@/wallet/cardPurchase/cardService';
import { boughtPrecision } from '@/wallet/cardPurchase/purchaseAmount';
import { orderStates } from '@/wallet/screens/cardPurchase/orderStates';
import { RecordSummary } from './RecordSummary';

/** Coins bought by card, in the list of deposits. */
export const PurchaseRow = ({ purchase }: { purchase: CardOrder }) => {
  const { id, coin, coinAmount, status, time } = purchase;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  // `??` keeps a real 0, while a missing `coinAmount` goes to the formatter as NaN, so that an
  // unknown amount isn't passed off as 0. The plus sign is added below only for the status
  // `success`.
  const amount = num(coinAmount ?? Number.NaN, { precision: boughtPrecision(coin), coin });
  return (
    <View style={style.row}>
      <RecordSummary
        coin={coin}
        amount={status === 'success' ? withSign('+', amount) : amount}
        notes={[st('dw_history_by_card'), year_minute(time)]}
        onPress={() => navigate('QuickBuyCryptoResult', { orderId: id })}
      >
        <Text style={style.status}>{st(orderStates[status].name)}</Text>
      </RecordSummary>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { paddingHorizontal: 16, paddingVertical: 12 },
  status: { flexShrink: 1, maxWidth: 130, ...font.label, color: t.secondary, textAlign: 'right' },
}));
